/*
 * Shifts a full-length line behind a clipping window, so that only the loaded share shows; the
 * frame is added last and lies on top.
 */
#include "native/update/DownloadProgressBar.h"

#include "native/update/NativeDownload.h"

constexpr double kClipOverhang = 30;

DownloadProgressBar::DownloadProgressBar(Node* clip) : _moving(make<Container>())
{
    auto line = nativePicture(NativeDownload::RESOURCE_ID, "downline");
    _length = line->width();
    _moving->add(line);
    if (clip) {
        // Puts the clip's right end 30 beyond the line's end, centred vertically.
        clip->move(_length - clip->width() + kClipOverhang, (line->height() - clip->height()) / 2);
        _moving->add(clip);
    }

    auto window = make<Container>();
    auto shade = make<Quad>(_length, line->height(), 0x000000);
    shade->setAlpha(0.5);
    window->move(68, 15);
    window->setClip(Rect{0, 0, _length, line->height()});
    window->add(shade);
    window->add(_moving);
    add(window);
    add(nativePicture(NativeDownload::RESOURCE_ID, "downkuang"));
    setProgressRate(0);
}

void DownloadProgressBar::setProgressRate(double rate)
{
    _rate = rate;
    // With a length of 400, a rate of 0.25 gives x = -300 and leaves 100 visible.
    _moving->setX(_length * (rate - 1));
}
