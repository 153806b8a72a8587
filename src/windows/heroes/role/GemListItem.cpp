/*
 * Draws one gem of the picker and handles taps on it. Each change of data fills the same pictures
 * and label again, so whatever depends on the gem is set anew every time.
 */
#include "windows/heroes/role/GemListItem.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

GemListItem::GemListItem()
{
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (!isTapped(event)) return;
        // A gem that doesn't fit returns here and is not selected by the tap.
        if (_data["isDisable"].toBool()) return Common::gameMain->alertMessage(Inter::Role_GemPropertyInconformity);
        setIsSelected(true);
    });
}

void GemListItem::reDrawWithDataChanged()
{
    constexpr double kHeight = 80, kIconTop = 6, kNameTop = 57, kNameWidth = 100;
    MainRender& pictures = *Common::gpuStage->mainRender;
    // The ground and the mask look the same for every gem, so they are loaded only once.
    if (!_ground->texture()) {
        _ground->setTexture(picture("rolekuang"));
        _mask->setTexture(pictures.selectIconByName("maskcc"));
        _mask->setAlpha(0.8);
    }
    _icon->setTexture(pictures.selectIconByName(_data["Pic"].toText()));
    // The icon takes the size of its new picture before the next line centres it by its width.
    _icon->actualSize();
    for (Image* part : {_icon.get(), _mask.get()}) part->move(int((_ground->width() - part->width()) / 2), kIconTop);
    _mask->setVisible(_data["isDisable"].toBool());
    _name->setText(_data["Name"]);
    _name->setWidth(kNameWidth);
    _name->move(int((_ground->width() - kNameWidth) / 2), kNameTop);
    setContentSize(_ground->width(), kHeight);
}
