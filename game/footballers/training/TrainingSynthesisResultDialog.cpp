/*
 * Presents the outcome of a training session by animating a footballer from his state before it to
 * his state after it. ShowEnhancement and ShowLimitBreak both build the dialog through Make, set
 * the gauge to the old values and wait for the player. Once the dialog is open, OnAfterProcessOpen
 * starts RaiseLevels or RaiseLimit, which fill the gauge one segment at a time and refresh the
 * figures after each level or limit break. The fields `low` and `high` hold the bounds of the
 * current segment, and UpdateGaugeText derives the label from them.
 */
#include "game/footballers/training/TrainingSynthesisResultDialog.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/core/GameDefinition.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

void Play(SoundResourceID sound) { SoundManager::Instance()->PlaySound(sound); }

// Returns an empty string for results other than EXCELLENT and Great, so the caller can set the
// text unconditionally.
std::string PraiseFor(TrainingSynthesisResultDialog::TrainingResultType result) {
    using enum TrainingSynthesisResultDialog::TrainingResultType;
    if (result == EXCELLENT) return TextOf("TRAINING_EXCELLENT");
    return result == Great ? TextOf("TRAINING_GREAT") : "";
}

constexpr auto noPosition = FootballerGridPositionType::None;

}  // namespace

engine::Routine TrainingSynthesisResultDialog::ShowEnhancement(Footballer before, Footballer after,
                                                               int successResult) {
    constexpr bool isEnhancement = true;
    auto dialog = Make(before, after, isEnhancement);
    const auto result = static_cast<TrainingResultType>(successResult);
    dialog->ResultBanner->Object()->SetActive(result != TrainingResultType::Non);
    dialog->ResultText->SetText(PraiseFor(result));
    const bool isExcellent = result == TrainingResultType::EXCELLENT;
    const ColorType bannerColor = isExcellent ? ColorType::Common_Title : ColorType::Common_Text;
    dialog->ResultBanner->SetColor(ColorTypeExtensions::GetColor(bannerColor));

    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(before->GetFootballerMaster());
    // Experience is a running total, so the bounds are the totals at which the current and the
    // next level begin.
    dialog->SetGauge(FootballerLevelDatabase::GetLevelExp(levelGroup, before->level), before->exp,
                     FootballerLevelDatabase::GetLevelExp(levelGroup, before->level + 1));
    if (isExcellent) Play(SoundResourceID::OXU_SysSE_19);
    if (result == TrainingResultType::Non) Play(SoundResourceID::OXU_SysSE_18);
    co_await dialog->ShowUntilAnswered();
}

engine::Routine TrainingSynthesisResultDialog::ShowLimitBreak(Footballer before, Footballer after) {
    constexpr bool isEnhancement = false;
    auto dialog = Make(before, after, isEnhancement);
    // Training can add points without reaching the next limit break, in which case the banner
    // stays hidden. A missing count is treated as zero.
    const bool isLimitBroken = after->limit_break_num.value_or(0) > before->limit_break_num.value_or(0);
    dialog->ResultBanner->Object()->SetActive(isLimitBroken);
    dialog->ResultText->SetText(TextOf("TRAINING_LIMIT_BROKEN"));
    const int levelCap = TrainingRules::LevelCap(*before);
    // Both sides start at the old cap. RaiseLimit replaces the second one when the gauge passes a
    // limit break.
    dialog->MaxLevel->SetText(levelCap, levelCap);

    const TrainingRules::Gauge gauge = TrainingRules::LimitBreakGauge(*before, 0);
    dialog->SetGauge(gauge.low, static_cast<int>(gauge.value), gauge.high);
    Play(SoundResourceID::OXU_jingle_05);
    co_await dialog->ShowUntilAnswered();
}

engine::Ptr<TrainingSynthesisResultDialog> TrainingSynthesisResultDialog::Make(Footballer before,
                                                                               Footballer after,
                                                                               bool isEnhancement) {
    auto dialog = ButtonDialog::Make<TrainingSynthesisResultDialog>(Buttons::OK);
    dialog->SetSize(960, 684);
    // These fields must be set before ShowStatChanges below, which reads BeforeUserFootballer. The
    // animation and the gauge label depend on them later.
    dialog->BeforeUserFootballer = before;
    dialog->AfterUserFootballer = after;
    dialog->IsEnhancement = isEnhancement;

    dialog->Plate->Show(*after);
    dialog->Plate->GetFigure()->Show(FootballerAppearance::OfUser(*after));
    dialog->EnhancementUIParent->SetActive(isEnhancement);
    dialog->LimitBreakUIParent->SetActive(!isEnhancement);
    dialog->TitleResultLabel->SetText(
        TextOf(isEnhancement ? "TRAINING_FINISHED_ENHANCE" : "TRAINING_FINISHED_LIMIT_BREAK"));
    dialog->Abilitys->SetIsKeeper(before->GetBasePosition() == FootballerPositionType::Gk);
    // Passing the old state as the current one makes both sides of each row equal until the
    // animation raises the second.
    dialog->ShowStatChanges(*before);
    return dialog;
}

// Starts the animation after a short delay to let the player see the initial values.
engine::Routine TrainingSynthesisResultDialog::OnAfterProcessOpen() {
    constexpr float DialogRenditionWaitTime = 0.3f;
    co_await engine::Seconds(DialogRenditionWaitTime);
    StartRoutine(IsEnhancement ? RaiseLevels() : RaiseLimit());
}

// Displays a value. The gauge is empty at `newLow` and full at `newHigh`.
void TrainingSynthesisResultDialog::SetGauge(int newLow, int value, int newHigh) {
    // The bounds are stored together with the gauge update because UpdateGaugeText needs them to
    // turn the slider value into a label.
    low = newLow;
    high = newHigh;
    constexpr bool isMaximum = false;
    GaugeView()->Initialize(low, value, high, isMaximum);
}

// Raises the gauge from one value to another in an animation.
engine::Routine TrainingSynthesisResultDialog::FillGauge(int newLow, int from, int to, int newHigh) {
    SetGauge(newLow, from, newHigh);
    const float range = static_cast<float>(high - low);
    // Avoids a division by zero and skips the wait when there is nothing to raise. The gauge has
    // already been placed at `from`.
    if (range <= 0 || to <= from) co_return;

    auto gauge = GaugeView();
    // Shared between the tween's callback and the wait below, so that both see the same flag even
    // though each lambda holds its own copy of the pointer.
    auto isEnded = std::make_shared<bool>(false);
    // The time is proportional to the distance, which keeps the speed even within a segment. From
    // 150 to 250 in a gauge of 100 to 300 takes 100/200, half of the full animation time.
    const float seconds = gauge->GetAnimationTime() * static_cast<float>(to - from) / range;
    engine::Tween::Value(gauge->Object(), static_cast<float>(from), static_cast<float>(to),
                         {.seconds = seconds, .onEnd = {this, [isEnded] { *isEnded = true; }}},
                         {gauge, [gauge](float value) { gauge->GaugeSlider()->Set(value); }});
    co_await engine::Until([isEnded] { return *isEnded; });
}

// Fills one segment per level. Suppose levels 3 to 6 start at 200, 300, 500 and 800, the cap is
// higher, and the footballer goes from level 3 with 250 to level 5 with 620. The gauge then runs
// 250 to 300, 300 to 500 and 500 to 620, where the loop breaks. If he reaches the cap, the loop
// ends by its own condition, after the segment below the cap has been filled.
engine::Routine TrainingSynthesisResultDialog::RaiseLevels() {
    const UserFootballer before = *BeforeUserFootballer;
    const UserFootballer after = *AfterUserFootballer;
    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(after.GetFootballerMaster());
    const int levelCap = TrainingRules::LevelCap(after);
    for (int level = before.level; level < levelCap; ++level) {
        const int levelStart = FootballerLevelDatabase::GetLevelExp(levelGroup, level);
        const int levelEnd = FootballerLevelDatabase::GetLevelExp(levelGroup, level + 1);
        const bool isLast = level >= after.level;
        // Only the first segment can start partway. In later ones the old experience lies below
        // the start of the level, so the start wins.
        const int from = std::max(before.exp, levelStart);
        const int to = isLast ? after.exp : levelEnd;
        co_await FillGauge(levelStart, from, to, levelEnd);
        if (isLast) break;
        ShowStatChanges(before.AtLevel(level + 1));
        const bool isMaxLevel = level + 1 == levelCap;
        // No effect is played on reaching the cap, since ShowMaxLevel follows right after the
        // loop.
        if (!isMaxLevel) PlayLevelUpEffect();
    }

    // Also covers a footballer who was at the cap before the training, for whom the loop doesn't
    // run at all.
    if (after.level >= levelCap) ShowMaxLevel();
    ShowStatChanges(after);
}

// Displays a full gauge with the label "0/0", because the footballer needs no further experience.
void TrainingSynthesisResultDialog::ShowMaxLevel() {
    // Equal bounds make UpdateGaugeText write "0/0". The gauge itself gets the separate range 0 to
    // 1, so that it can appear full.
    low = 0;
    high = 0;
    constexpr int empty = 0, full = 1;
    constexpr bool isMaximum = true;
    GaugeView()->Initialize(empty, full, full, isMaximum);
    LevelMaxLabelObject->SetActive(true);
}

// Works like RaiseLevels, with one segment per limit break. Suppose the segments are 0 to 10 and
// 10 to 30, and the points rise from 5 to 18 with one new limit break. The gauge runs 5 to 10, the
// displayed cap rises, and then it runs 10 to 18 and the loop breaks.
engine::Routine TrainingSynthesisResultDialog::RaiseLimit() {
    using Rarities = FootballerRarityDatabase;
    constexpr int maxLimitBreaks = GameDefinition::Specification::LimitBreakMaxCount;
    const int rarity = AfterUserFootballer->GetFootballerMaster().RarityId;
    const int oldLevelCap = TrainingRules::LevelCap(*BeforeUserFootballer);
    const int oldPoints = BeforeUserFootballer->star_num.value_or(0);
    const int newPoints = AfterUserFootballer->star_num.value_or(0);
    const int oldLimitBreaks = BeforeUserFootballer->limit_break_num.value_or(0);
    const int newLimitBreaks = AfterUserFootballer->limit_break_num.value_or(0);

    for (int limitBreaks = oldLimitBreaks; limitBreaks < maxLimitBreaks; ++limitBreaks) {
        const int start = Rarities::GetCurrentLimitBreakPts(rarity, limitBreaks);
        const int end = Rarities::GetLimitBreakPts(rarity, limitBreaks);
        co_await FillGauge(start, std::max(oldPoints, start), std::min(newPoints, end), end);
        if (limitBreaks >= newLimitBreaks) break;
        MaxLevel->SetText(oldLevelCap, Rarities::GetCurrentLimitBreakLevel(rarity, limitBreaks + 1));
        TextSetter::SetColor(AfterMaxLabel, ColorType::Common_Title);
    }
    const bool isMaximum = newLimitBreaks >= maxLimitBreaks;
    // Keeps the bounds of the last segment, unlike ShowMaxLevel, so the label still shows points.
    if (isMaximum) GaugeView()->Initialize(low, high, high, isMaximum);
    ShowStatChanges(*AfterUserFootballer);
}

// Compares the state reached so far with the state before the training, not with the previous
// step, so the differences accumulate as the levels rise.
void TrainingSynthesisResultDialog::ShowStatChanges(const UserFootballer& now) {
    const UserFootballer& before = *BeforeUserFootballer;
    Level->SetText(before.level, now.level);
    Abilitys->ForEach([&](FootballerAbilityType ability, AbilityRow& row) {
        row.SetText(before.GetAbilityCurrent(ability, noPosition),
                    now.GetAbilityCurrent(ability, noPosition));
    });
    BonusPoint->SetText(before.GetBonusPoint(), now.GetBonusPoint());
}

void TrainingSynthesisResultDialog::PlayLevelUpEffect() {
    constexpr float seconds = 0.4f;
    constexpr float startSize = 2, endSize = 1;
    Play(SoundResourceID::OXU_SysSE_20);

    auto effect = LevelUpEffectObject;
    // Levels can follow each other faster than the effect ends. Without this, the previous fade
    // could go on and hide the effect that starts now. Opacity is reset below because that fade
    // lowers it.
    engine::Tween::StopAll(effect);
    effect->SetActive(true);
    engine::SetOpacity(*effect, 1);
    auto setSize = [effect](float size) { effect->transform.SetLocalScale({size, size, 1}); };
    engine::Tween::Value(effect, startSize, endSize, {.seconds = seconds, .ease = engine::Ease::QuadOut},
                         {effect, setSize});
    auto hide = [effect] { effect->SetActive(false); };
    engine::Tween::Fade(effect, 0, {.seconds = seconds, .onEnd = {effect, hide}});
}

void TrainingSynthesisResultDialog::UpdateGaugeText() {
    const int value = static_cast<int>(GaugeView()->GaugeSlider()->Value);
    // After enhancement training, the label shows the experience gained since the last level-up. After limit
    // break training, it shows the total number of limit break points.
    const int origin = IsEnhancement ? low : 0;
    const auto& text = GaugeTexts[IsEnhancement ? 0 : 1];
    // For an enhancement gauge of 300 to 500, a slider value of 420.7 is cut to 420 and gives
    // "120/200". For a limit break gauge of 10 to 30, a value of 18 gives "18/30".
    text->SetText(low == high ? "0/0" : Join(value - origin, "/", high - origin));
}

REGISTER_COMPONENT(TrainingSynthesisResultDialog)

}  // namespace game
