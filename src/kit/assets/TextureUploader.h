#pragma once

#include "kit/assets/GameTexture.h"

/// Uploads one texture file to the GPU, and again whenever the device was lost. Lives as long as its texture.
/// Event: "complete" after every upload, even if it failed. The screen dispatches "TEXTURE_LOST" for each texture that
/// is lost with the device, and "TEXTURES_RESTORED" when all are back.
class TextureUploader : public Dispatcher
{
public:
    TextureUploader(std::string url, Bytes compressedData);
    ~TextureUploader() override;

    void uploadToGPU();
    bool isReady() const { return _fresh && _fresh->isReady; } ///< uploaded, and nobody has taken it yet
    /// Returns the texture; only once. It is empty and not ready if the upload failed.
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
    Ref<GameTexture> _fresh; ///< until takeTexture()
    Weak<GameTexture> _texture;
    Weak<GpuTexture> _gpu;
    int _attempt = 0; ///< results of earlier attempts are ignored
    bool _isRestore = false;
    double _time = 0;
};

/// The file for a texture path. Paths have no extension, except those in layouts.
std::string textureFile(const std::string& url);
bool hasTexture(const std::string& url); ///< the file exists; it may still be damaged
