/*
 * Turns the bytes of a texture file into a GPU texture and repeats this from the file when the
 * device is lost. uploadToGPU() unpacks through Loop::work(), upload() hands the bytes to the GPU,
 * and uploaded() or failed() ends the attempt with "complete". lost() reads the file again and
 * joins the same path with _isRestore set. Steps that wait carry the value of _attempt; lost() and
 * released() raise it, so late results of an abandoned attempt are dropped.
 * Common::mNumLostTextures counts the textures still to be restored, across uploaders.
 */
#include "kit/assets/TextureUploader.h"

#include "data/Game.h"
#include "data/Rules.h"
#include "data/Windows.h"
#include "kit/assets/URLLoaderBase.h"
#include "platform/display/Screen.h"
#include "platform/io/Packed.h"
#include "platform/time/Loop.h"
#include "platform/time/Timer.h"
#include "wire/GameDebug.h"

#include <fmt/format.h>
#include <map>

namespace
{

/// What error reports say about each texture.
struct Record {
    // Successful uploads, restores included; a failed one isn't counted.
    int count = 0;
    bool isUsed = false;
};
std::map<std::string, Record>& records = *new std::map<std::string, Record>; // the last textures use it at exit

std::string moduleState(const char* layout) { return *windowRow(layout)->slot ? "未关闭" : "已关闭"; }

} // namespace

std::string textureFile(const std::string& url) { return url.ends_with(".ktx") ? url : url + ".ktx"; }
bool hasTexture(const std::string& url) { return !Files::resolvePath(textureFile(url)).empty(); }

TextureUploader::TextureUploader(std::string url, Bytes compressedData)
    : _restoreUrl(std::move(url)), _compressedData(std::move(compressedData))
{
}

TextureUploader::~TextureUploader() { released(); }

Ref<GameTexture> TextureUploader::takeTexture()
{
    // The exchange empties _fresh, so a second call gets a new, empty texture and isReady() turns
    // false.
    return _fresh ? std::exchange(_fresh, nullptr) : make<GameTexture>();
}

void TextureUploader::uploadToGPU()
{
    if (_compressedData.empty()) {
        GameDebug::reportBugInfo("TextureUploader::uploadToGPU() -> ASTC二进制数据不存在。" + _restoreUrl);
        return uploaded(false);
    }
    if (Screen::instance().contextLost()) {
        after(this, 200ms, [this, attempt = _attempt] {
            if (attempt == _attempt) uploadToGPU();
        });
        return;
    }
    _time = Clock::now();
    // On Windows the texture files aren't packed with Zstandard or zlib; elsewhere they needn't be. On small screens
    // only the smaller copy in the file is used, which has one pixel for each unit of the 854 × 480 stage.
    Loop::work(
        this,
        [packed = !isPc(), isSmall = Screen::instance().sharpness() <= 1,
         bytes = std::move(_compressedData)]() mutable {
            auto plain = packed ? unpack(isSmall ? smallerCopy(bytes) : bytes) : std::nullopt;
            // Bytes that can't be unpacked go on as they are, which covers files that were never
            // packed.
            return plain ? std::move(*plain) : std::move(bytes);
        },
        [this, attempt = _attempt](Bytes bytes) {
            if (attempt != _attempt) return;
            _compressedData = std::move(bytes);
            upload();
        });
}

void TextureUploader::upload()
{
    // The context may have gone while the bytes were being unpacked. uploadToGPU() then checks
    // again every 200 ms until it is back.
    if (Screen::instance().contextLost()) return uploadToGPU();
    auto done = [self = Weak<TextureUploader>(this), attempt = _attempt](bool good) {
        // The callback holds the uploader only weakly; this Ref keeps it alive while the result is
        // handled.
        Ref<TextureUploader> uploader(self.get());
        if (uploader && uploader->_attempt == attempt) good ? uploader->uploaded(true) : uploader->failed("upload");
    };
    try {
        if (_isRestore) {
            // A restore fills the existing GpuTexture, so the GameTexture made from it stays in
            // use.
            _gpu->upload(std::move(_compressedData), done);
        } else {
            auto gpu = GpuTexture::fromCompressed(std::move(_compressedData), done);
            _gpu = gpu;
            // _fresh owns the texture until takeTexture(); _texture is weak and doesn't keep it
            // alive after that.
            _texture = _fresh = make<GameTexture>(gpu);
            gpu->onRestore([self = Ref(this)] { self->lost(); });
            listen(gpu.get(), "release", this, &TextureUploader::released);
        }
    } catch (const std::exception& error) {
        failed(error.what());
    }
    _compressedData.clear();
}

void TextureUploader::uploaded(bool good)
{
    if (good) {
        Record& record = records[_restoreUrl];
        ++record.count;
        record.isUsed = true;
        // Set before the events below, so their listeners already find the texture ready.
        if (_texture) _texture->isReady = true;
        if (_isRestore) _gpu->dispatch(GameTexture::ON_RESTORE_COMPLETE);
        if (Screen::instance().showStatistics)
            Screen::instance().dispatch("uploaded",
                                        fmt::format("{}上传GPU时间：{}", _restoreUrl, int(Clock::now() - _time)));
    }
    restoreEnded();
    dispatch("complete");
}

void TextureUploader::failed(const std::string& reason)
{
    // Gets one line for each texture, such as "[a]:未销毁,上传了2次。" for one in use after two uploads.
    std::string list;
    for (const auto& [path, record] : records)
        list += fmt::format("[{}]:{},上传了{}次。\n", path, record.isUsed ? "未销毁" : "已销毁", record.count);
    GameDebug::reportBugInfo(fmt::format("TextureUploader::uploadToGPU() -> {}\n失败材质名：\n{}\n当前模块状态：\n"
                                         "【City：{}】【Battle：{}】\n当前材质列表：\n{}",
                                         reason, _restoreUrl, moduleState("City"), moduleState("Battle"), list),
                             71);
    // Only a failed first upload gives up its GPU texture; after a failed restore it is kept.
    if (!_isRestore && _gpu) _gpu->release();
    uploaded(false);
}

void TextureUploader::lost()
{
    if (_texture) _texture->isReady = false;
    Screen::instance().dispatch("TEXTURE_LOST");
    // The counter was reset with the new context, so a texture that was being restored counts again.
    ++Common::mNumLostTextures;
    _isRestore = true;
    records[_restoreUrl].isUsed = false;

    auto reader = make<URLLoaderBase>();
    once(reader.get(), "complete", this, [this, attempt = ++_attempt, reader = reader.get()] {
        if (attempt != _attempt) return;
        auto file = reader->takeData();
        if (!file) return uploaded(false);
        _compressedData = std::move(*file);
        uploadToGPU();
    });
    reader->load(textureFile(_restoreUrl));
}

void TextureUploader::released()
{
    ++_attempt;
    if (auto record = records.find(_restoreUrl); record != records.end()) record->second.isUsed = false;
    restoreEnded();
}

void TextureUploader::restoreEnded()
{
    // The exchange lets a restore count down only once, although both uploaded() and released()
    // come here. With two textures lost the counter goes 2, 1, 0, and only the last step
    // dispatches the event.
    if (!std::exchange(_isRestore, false)) return;
    if (--Common::mNumLostTextures == 0) Screen::instance().dispatch("TEXTURES_RESTORED");
}

void TextureUploader::onDispose()
{
    if (_gpu) _gpu->release();
    _fresh = nullptr;
}
