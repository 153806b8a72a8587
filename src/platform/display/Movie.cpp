/*
 * Plays a scene of texts and picture strips that move between keys. open() splits the file into a
 * description and a sheet of pictures, and the constructor builds the actors from both. Then
 * advance() turns the seconds of each enterFrame event into frames, and show() places the actors
 * for _time. _time counts from 0, while keys and stops in the description count from 1.
 */
#include "platform/display/Movie.h"

#include "platform/display/Bitmap.h"
#include "platform/io/Xml.h"
#include "platform/text/TextNode.h"

void Movie::open(Object* owner, std::string file, std::function<void(Ref<Movie>)> done)
{
    // The description ends where the PNG signature begins. Without one, find() returns npos, which
    // min() turns into the file's size: the picture part is then empty instead of substr()
    // throwing.
    size_t pictures = std::min(file.find("\x89PNG"), file.size());
    auto description = Xml::parse(std::string_view(file).substr(0, pictures));
    Bitmap::decode(owner, file.substr(pictures), [=](const Ref<Bitmap>& sheet) {
        if (!description || !sheet) return done(nullptr);
        done(make<Movie>(*description, TextureAtlas(sheet->texture(), description->child("ico"))));
    });
}

// At least one frame, so that fmod() in advance() never divides by 0.
Movie::Movie(const Xml& description, const TextureAtlas& pictures)
    : _fps(std::max(1.0, description.real("fps"))), _frames(std::max(1, description.integer("frames"))),
      _loop(description.integer("loop") != 0)
{
    setClip(Rect{0, 0, description.real("w"), description.real("h")});
    for (const Xml& stop : description.children("stop")) _stops.push_back(stop.integer("at"));
    for (const Xml& actor : description.children("show")) addActor(actor, pictures);
    listen(this, "enterFrame", this, &Movie::advance);
    show();
}

void Movie::addActor(const Xml& source, const TextureAtlas& pictures)
{
    Actor actor;
    if (std::string text = source.attribute("text"); !text.empty()) {
        auto node = make<TextNode>(
            text,
            TextFormat{.size = std::clamp(source.real("size"), 1.0, 200.0), .bold = true, .align = Align::Center});
        node->setOutline(2);
        actor.node = node;
    } else {
        auto strip = pictures.getTexture(source.attribute("picture"));
        if (!strip) return;
        // No more pieces than the strip is wide, so none is narrower than one unit.
        actor.pictures = cutWhole(strip, std::clamp(source.integer("strip"), 1, std::max(1, int(strip->width()))));
        if (actor.pictures.empty()) return;
        actor.pace = std::max(1.0, source.real("pace"));
        actor.node = make<Image>(actor.pictures[0]);
    }
    // The pivot is the middle, so the keys' positions refer to the middle and the actor turns and
    // scales around it.
    actor.node->setPivot(actor.node->width() / 2, actor.node->height() / 2);

    // One key is carried through the loop, so a value that isn't given stays as in the key before:
    // x=10 in the first key also holds for a second one that sets only alpha. The curve is not
    // carried over.
    Key key{.scale = 1, .alpha = 1};
    for (const Xml& next : source.children("key")) {
        auto read = [&](const char* name, double& value) {
            if (next.has(name)) value = next.real(name);
        };
        key.at = next.real("at") - 1;
        read("x", key.x);
        read("y", key.y);
        read("scale", key.scale);
        read("rotation", key.rotation);
        read("alpha", key.alpha);
        key.curve = next.has("soft") ? easeInOut : linear;
        actor.keys.push_back(key);
    }
    // Without keys the actor would never become visible.
    if (actor.keys.empty()) return;
    add(actor.node);
    _actors.push_back(std::move(actor));
}

void Movie::advance(Event& event)
{
    if (!_playing) return;
    int before = currentFrame();
    double next = _time + event.data.toReal() * _fps;
    // With a stop at 10 still ahead, going from 8.7 to 9.3 reaches it: _time becomes exactly 9 and
    // playing ends. The first match in the list counts, so stops are expected in rising order.
    for (int stop : _stops)
        if (stop > before && next + 1 >= stop) {
            next = stop - 1;
            _playing = false;
            break;
        }
    // A loop keeps the excess: with 50 frames, 51.5 becomes 1.5. Otherwise the last frame stays.
    if (next >= _frames) next = _loop ? std::fmod(next, _frames) : _frames - 1;
    _time = next;
    show();
    if (currentFrame() != before) dispatch("frame");
}

void Movie::show()
{
    for (const Actor& actor : _actors) {
        // Finds the first key after _time, which needs keys in rising order. If that is the very
        // first key, the actor's time hasn't come and it stays hidden.
        auto next = std::find_if(actor.keys.begin(), actor.keys.end(), [&](const Key& key) { return key.at > _time; });
        actor.node->setVisible(next != actor.keys.begin());
        if (next == actor.keys.begin()) continue;
        const Key& from = next[-1];
        // After the last key both ends are the same key, so there is no difference left to blend.
        const Key& to = next == actor.keys.end() ? from : *next;
        // The curve belongs to the key being approached. With x=0 at 0 and x=50 at 10, a linear
        // curve gives a share of 0.4 and x=20 at time 4.
        double share = to.curve(ratio(_time - from.at, to.at - from.at));
        auto between = [&](double Key::*value) { return from.*value + (to.*value - from.*value) * share; };
        actor.node->move(between(&Key::x), between(&Key::y));
        actor.node->setScale(between(&Key::scale));
        actor.node->setRotation(between(&Key::rotation));
        actor.node->setAlpha(between(&Key::alpha));
        if (actor.pictures.size() > 1) {
            // The strip starts with the first key and repeats. With 4 pictures, a pace of 3 and a
            // first key at 2, time 16 gives 14 / 3, cut to 4, and so picture 0 again.
            size_t picture = size_t((_time - actor.keys[0].at) / actor.pace) % actor.pictures.size();
            static_cast<Image*>(actor.node.get())->setTexture(actor.pictures[picture]);
        }
    }
}
