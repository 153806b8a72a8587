/*
 * Shows pieces of equipment in a box in the town and lets the player collect them. showEquipPick()
 * loads the shine effect, then show() builds a cell for each piece; pickEquip() starts
 * playEquipPick(), which flies the cells away and closes the box after the last. _isComing covers
 * the loading time, so isOpen() is true from the request on.
 */
#include "city/EquipBox.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/time/Timer.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"

namespace city
{

constexpr const char* kShine = "qianghuatx";
constexpr int kBoxWidth = 245, kCellGap = 15;

void EquipBox::showEquipPick(const Value& equips)
{
    _isComing = true;
    EffectQueqeIno::load(&_city, {kShine}, [this, equips] { show(equips); });
    if (Common::newGuideSortId == NewGuideSort::Battle) setNewGuideWindowTop();
}

bool EquipBox::isOpen() const { return _isComing || _city._pickEquipBox->visible(); }

static Image* addPicture(Container* cell, const Ref<Texture>& texture, double at)
{
    auto image = make<Image>(texture);
    image->move(at, at);
    return cell->add(image);
}

void EquipBox::show(const Value& equips)
{
    _isComing = false;
    // Cells of an earlier call would otherwise stay in the box beside the new ones.
    if (_centContainer) _centContainer->removeFromParent(true);
    Container* box = _city._pickEquipBox;
    box->setVisible(true);
    box->setPivotX(int(box->width()) / 2);
    box->setX(Common::screenWidth / 2 - 20);
    _city._pickEquipBt->setVisible(true);

    auto cells = make<Container>();
    cells->setName("centContainer");
    for (const Value& equip : equips) {
        auto cell = make<Container>();
        addPicture(cell, commonPicture("goodsBlackBg"), 6);
        Image* icon = addPicture(cell, ::icon(equip["Pic"].toText()), 12);
        auto shine = make<EffectMovie>(kShine, EffectTexture::getTextureMovie(kShine));
        shine->setTouchable(false);
        playClip(cell, shine, {icon->x() - 28, icon->y() - 29}, {.pivot = ClipStyle::Own, .loop = true});
        // count() is read before the cell is added, so the first stands at 0; with icons 60 wide
        // the next are at 75 and 150.
        cell->setX(cells->count() * (icon->width() + kCellGap));
        cells->add(cell);
    }
    // Only shrinks: cells 490 wide in all get scale 0.5 and start at 0, while 145 keep their size
    // and start at 50.
    cells->setScale(std::min(1.0, kBoxWidth / cells->width())); // there may be many
    cells->setX(int(kBoxWidth - cells->width()) / 2);
    _centContainer = _city._getEquipBox->add(cells);
}

void EquipBox::pickEquip()
{
    // Hidden at once, so that a second tap can't start another flight over the same cells.
    _city._pickEquipBt->setVisible(false);
    if (!_centContainer || !_centContainer->count()) return;
    after(_centContainer.get(), 100ms, [this] { playEquipPick(); });
}

/// Flies the pieces to the corner of the screen, one after the other.
void EquipBox::playEquipPick()
{
    if (!_centContainer->count()) {
        _city._pickEquipBox->setVisible(false);
        // In the loot task of the guide, the next task is chosen only when the last piece is gone.
        if (Common::nowTaskId == guide::kLootTask) _city.jobs->tasks.chooseTaskByNew();
        return;
    }
    Node* cell = _centContainer->childAt(0);
    tween(cell, 0.2, easeIn)
        ->to(Prop::x, Common::screenWidth)
        ->to(Prop::y, Common::screenHeight)
        ->onComplete([this, cell] {
            // The cell must be gone before the next call, which takes child 0 again and ends when
            // none is left. At 0.2 s each, 5 pieces take about a second.
            cell->removeFromParent(true);
            playEquipPick();
        });
}

} // namespace city
