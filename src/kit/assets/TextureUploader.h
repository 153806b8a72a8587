#pragma once

#include "kit/assets/GameTexture.h"

/// Brings one texture file onto the GPU, and again after each loss of the device; lives as long as its texture.
/// Event: "complete" after every upload, also a failed one. The screen says "TEXTURE_LOST" for each one that a lost
/// device takes, and "TEXTURES_RESTORED" when the last of them is back.
class TextureUploader : public Dispatcher
{
public:
    TextureUploader(std::string url, Bytes compressedData);
    ~TextureUploader() override;

    void uploadToGPU();
    bool isReady() const { return _fresh && _fresh->isReady; } ///< and nobody has taken it
    /// Hands the texture over, once: not ready and without content when the upload failed.
    Ref<GameTexture> takeTexture();

private:
    void onDispose() override;
    void upload();
    void uploaded(bool good);
    void failed(const std::string& reason);
    void lost();
    void released();
    void restoreEnded();

    std::string _restoreUrl;
    Bytes _compressedData;
    Ref<GameTexture> _fresh; ///< until somebody takes it
    Weak<GameTexture> _texture;
    Weak<GpuTexture> _gpu;
    int _attempt = 0; ///< what an earlier one still brings is dropped
    bool _isRestore = false;
    double _time = 0;
};

/// The file behind a texture path; paths are named without its extension, except those in layouts.
std::string textureFile(const std::string& url);
bool hasTexture(const std::string& url); ///< there is a file; when it can't be used, it is damaged
