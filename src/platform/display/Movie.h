#pragma once

#include "platform/display/Image.h"

class Xml;

/// An animation of pictures and texts that move between keyframes. Its file holds an XML description, followed by one
/// PNG with all pictures (package/art/movies tells how they are written).
/// It runs while it is displayed. Event: "frame" at each new frame.
class Movie : public Container
{
public:
    /// Reads a movie from the bytes of its file, on a worker thread; null if they are damaged.
    static void open(Object* owner, std::string file, std::function<void(Ref<Movie>)> done);

    int currentFrame() const { return int(_time) + 1; } ///< from 1
    int totalFrames() const { return _frames; }
    void play() { _playing = true; } ///< also continues from a frame on which the movie waits

private:
    struct Key {
        double at, x, y, scale, rotation, alpha;
        Curve curve; ///< for the way to this key
    };
    struct Actor {
        Ref<Node> node;
        std::vector<Key> keys;
        std::vector<Ref<Texture>> pictures; ///< the frames of a strip
        double pace = 1;                    ///< how many frames each of them is shown
    };
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    Movie(const Xml& description, const class TextureAtlas& pictures);
    void addActor(const Xml& source, const TextureAtlas& pictures);
    void advance(Event& event);
    void show();

    std::vector<Actor> _actors;
    std::vector<int> _stops; ///< frames on which it waits for play()
    double _fps, _time = 0;  ///< in frames from 0
    int _frames;
    bool _loop, _playing = true;
};
