/*
 * Shows short-lived signs above a fight and takes them away again. Messages reuse a box of the
 * battle and are faded by step(), which counts frames, while the street title and the boss banner
 * run on tweens that clear the banner atlas at their end. The arrow is held by a weak reference,
 * which also tells whether it is shown.
 */
#include "battle/view/Signs.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/Streets.h"
#include "data/Common.h"
#include "data/SQLite.h"
#include "hud/Onward.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/Digits.h"
#include "stage/actors/Atlases.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

namespace battle
{

constexpr int kBanners = 2; ///< number of the atlas that has them

void Signs::step()
{
    constexpr int kStays = 150;
    constexpr double kFade = 0.01;
    Node& box = *_battle._messageBox;
    // The counter runs only while the box is visible. A message stays for 150 frames and then
    // loses 0.01 per frame, so it is gone after about 100 more.
    if (!box.visible() || ++_messageFrames <= kStays) return;
    box.setAlpha(box.alpha() - kFade);
    if (box.alpha() <= 0) box.setVisible(false);
}

void Signs::battleMessage(const std::string& text)
{
    std::vector<std::string> fields = split(text, "|");
    // Text without a separator has no message field and is ignored.
    if (fields.size() < 2 || !_battle._messageBox) return;
    _battle._messageInfo->setText(fields[1]);
    _battle._messageBg1->setTexture(_battle.selectResByName(leadingInt(fields[0]) == 1 ? "messageBg1" : "messageBg2"));
    _battle._messageBox->setVisible(true);
    // A new message may arrive while the last one is fading, so alpha and counter both start
    // afresh.
    _battle._messageBox->setAlpha(1);
    _messageFrames = 0;
}

void Signs::streetTip()
{
    Value street = streetRow(Common::streetId);
    if (Common::streetId == city::kStreetWithoutMap || !street["IsMain"].toBool()) return;
    Container* box = _battle._roomNameBox;
    _battle._roomTitleName->setText(street["TitleName"].toText());
    _battle._diming->setTexture(_battle.jobs->loading.selectResByOther("mapTitleBg"));
    _battle._diming->refit();
    box->setTouchable(false);
    box->setAlpha(0);
    box->setVisible(true);
    // The second half is built first, because the first tween needs it for next(): one second in,
    // two seconds of rest, one second out.
    auto fade = make<Tween>(box, 1);
    fade->delay(2)->to(Prop::alpha, 0)->onComplete([this, box] {
        box->setVisible(false);
        // Cleared only after the box is hidden, since its background comes from that atlas.
        _battle.jobs->loading.clearOtherRes(kBanners);
    });
    tween(box, 1)->to(Prop::alpha, 1)->next(fade);
}

void Signs::bossTip()
{
    constexpr int kFades = 7;
    auto picture = make<Image>(_battle.jobs->loading.selectResByOther("bossStruck"));
    picture->setPivot(int(picture->width()) / 2, int(picture->height()) / 2);
    picture->move(Common::screenWidth / 2, Common::screenHeight / 2 - 100);
    picture->setTouchable(false);
    _battle.add(picture);
    SoundAction::playSound("boss");
    // The local Ref ends with this method. From then on the battle, as parent, keeps the picture
    // until the last fade removes it.
    tween(picture, 0.5)->to(Prop::alpha, 0.2)->repeat(kFades, true)->onComplete([this, picture = picture.get()] {
        picture->removeFromParent(true);
        _battle.jobs->loading.clearOtherRes(kBanners);
    });
}

void Signs::initGo()
{
    // One arrow at a time; a second call changes nothing.
    if (_go) return;
    _go = _battle.add(hud::makeGoSign(_battle._goArea < 0));
    Common::gpuStage->mainRender->hideHitFont();
}

void Signs::deleteGo()
{
    if (_go) _go->removeFromParent(true);
}

void Signs::showEffect(const std::string& name, double x, double y)
{
    playClip(actorLayer(), _battle.selectResArrByName(name), {x, y}, {.fps = 0});
}

void Signs::changeRoundNum(int now, int max, QuadBatch* batch, const std::string& font)
{
    constexpr double kGap = 15;
    auto digit = [&](const std::string& character) { return commonPicture(font + character); };
    batch->clear();
    // With two digits the number starts 15 further left: 12 begins at -15, 9 begins at 0.
    double x = now > 9 ? -kGap : 0;
    addDigits(batch, std::to_string(now), digit, {}, x);
    // Adds up the widths of the first number, so that the second one starts kGap behind its end
    // whatever its digits are.
    for (char character : std::to_string(now)) x += digit({character})->width();
    addDigits(batch, std::to_string(max), digit, {}, x + kGap);
}

} // namespace battle
