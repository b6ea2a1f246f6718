#include "game/footballers/training/TrainingSynthesisResultDialog.h"

#include <cmath>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/GameDefinition.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

void Play(SoundResourceID sound) { SoundManager::Instance()->PlaySound(sound); }

constexpr auto noPosition = FootballerGridPositionType::None;

}  // namespace

engine::Ptr<TrainingSynthesisResultDialog> TrainingSynthesisResultDialog::Make(Footballer before,
                                                                               Footballer after,
                                                                               bool isEnhancement) {
    auto dialog = ButtonDialog::Make<TrainingSynthesisResultDialog>(Buttons::OK);
    dialog->SetSize(960, 684);
    dialog->BeforeUserFootballer = before;
    dialog->AfterUserFootballer = after;
    dialog->IsEnhancement = isEnhancement;
    dialog->Plate->Show(*after);
    dialog->Plate->GetFigure()->Show(FootballerAppearance::OfUser(*after));
    dialog->EnhancementUIParent->SetActive(isEnhancement);
    dialog->LimitBreakUIParent->SetActive(!isEnhancement);
    dialog->TitleResultLabel->SetText(
        TextOf(isEnhancement ? "TRAINING_FINISHED_ENHANCE" : "TRAINING_TAB_LIMIT_BREAK"));
    dialog->Abilitys->SetIsKeeper(before->GetBasePosition() == FootballerPositionType::Gk);
    dialog->ShowStatChanges(*before);
    return dialog;
}

engine::Routine TrainingSynthesisResultDialog::ShowEnhancement(Footballer before, Footballer after,
                                                               int successResult) {
    auto dialog = Make(before, after, true);
    const auto success = static_cast<TrainingResultType>(successResult);
    dialog->ResultBanner->SetActive(success != TrainingResultType::Non);
    dialog->ResultText->SetText(success == TrainingResultType::EXCELLENT ? TextOf("TRAINING_EXCELLENT")
                                : success == TrainingResultType::Great   ? TextOf("TRAINING_GREAT")
                                                                         : "");
    const int group = FootballerDatabaseExtension::GetLevelGroupID(before->GetFootballerMaster());
    const int begin = FootballerLevelDatabase::GetLevelExp(group, before->level);
    dialog->low = begin;
    dialog->high = FootballerLevelDatabase::GetLevelExp(group, before->level + 1);
    dialog->GaugeView()->Initialize(dialog->low, before->exp, dialog->high, false);
    if (success == TrainingResultType::EXCELLENT) Play(SoundResourceID::OXU_SysSE_19);
    if (success == TrainingResultType::Non) Play(SoundResourceID::OXU_SysSE_18);
    co_await dialog->Show();
}

engine::Routine TrainingSynthesisResultDialog::ShowLimitBreak(Footballer before, Footballer after) {
    auto dialog = Make(before, after, false);
    const int cap = TrainingRules::LevelCap(*before);
    dialog->ResultText->SetText(TextOf("TRAINING_FINISHED_LIMIT_BREAK"));
    dialog->MaxLevel->SetText(cap, cap);
    const TrainingRules::Gauge now = TrainingRules::LimitBreakGauge(*before, 0);
    dialog->low = now.low;
    dialog->high = now.high;
    dialog->GaugeView()->Initialize(now.low, static_cast<int>(now.value), now.high, false);
    Play(SoundResourceID::OXU_jingle_05);
    co_await dialog->Show();
}

// Starts the animation after a short delay to let the player see the initial values.
engine::Routine TrainingSynthesisResultDialog::OnAfterProcessOpen() {
    constexpr float DialogRenditionWaitTime = 0.3f;
    co_await engine::Seconds(DialogRenditionWaitTime);
    StartRoutine(IsEnhancement ? RaiseLevels() : RaiseLimit());
}

engine::Routine TrainingSynthesisResultDialog::Fill(int newLow, int from, int to, int newHigh) {
    low = newLow;
    high = newHigh;
    GaugeView()->Initialize(low, from, high, false);
    const float range = static_cast<float>(high - low);
    if (range <= 0 || to <= from) co_return;
    auto isEnded = std::make_shared<bool>(false);
    engine::Tween::Value(
        GaugeView()->Object(), static_cast<float>(from), static_cast<float>(to),
        {.seconds = GaugeView()->GetAnimationTime() * static_cast<float>(to - from) / range,
         .onEnd = {this, [isEnded] { *isEnded = true; }}},
        {GaugeView(), [gauge = GaugeView()](float value) { gauge->GaugeSlider()->Set(value); }});
    co_await engine::Until([isEnded] { return *isEnded; });
}

engine::Routine TrainingSynthesisResultDialog::RaiseLevels() {
    const UserFootballer before = *BeforeUserFootballer, after = *AfterUserFootballer;
    const int group = FootballerDatabaseExtension::GetLevelGroupID(after.GetFootballerMaster()),
              cap = TrainingRules::LevelCap(after);
    auto begin = [group](int level) { return FootballerLevelDatabase::GetLevelExp(group, level); };
    for (int level = before.level; level < cap; ++level) {
        const bool isLast = level >= after.level;
        co_await Fill(begin(level), std::max(before.exp, begin(level)), isLast ? after.exp : begin(level + 1),
                      begin(level + 1));
        if (isLast) break;
        ShowStatChanges(before.AtLevel(level + 1));
        LevelUp();
    }
    if (after.level >= cap) {
        low = high = 0;
        GaugeView()->Initialize(0, 1, 1, true);
        LevelMaxLabelObject->SetActive(true);
    }
    ShowStatChanges(after);
}

engine::Routine TrainingSynthesisResultDialog::RaiseLimit() {
    const int rarity = AfterUserFootballer->GetFootballerMaster().RarityId,
              from = BeforeUserFootballer->star_num.value_or(0),
              to = AfterUserFootballer->star_num.value_or(0),
              start = TrainingRules::LevelCap(*BeforeUserFootballer),
              newLimitBreaks = AfterUserFootballer->limit_break_num.value_or(0);
    constexpr int maxLimitBreaks = GameDefinition::Specification::LimitBreakMaxCount;
    using Rarities = FootballerRarityDatabase;
    for (int done = BeforeUserFootballer->limit_break_num.value_or(0); done < maxLimitBreaks; ++done) {
        const int begin = Rarities::GetCurrentLimitBreakPts(rarity, done),
                  end = Rarities::GetLimitBreakPts(rarity, done);
        co_await Fill(begin, std::max(from, begin), std::min(to, end), end);
        if (done >= newLimitBreaks) break;
        MaxLevel->SetText(start, Rarities::GetCurrentLimitBreakLevel(rarity, done + 1));
        ResultBanner->SetActive(true);
        LevelUp();
    }
    if (newLimitBreaks >= maxLimitBreaks) GaugeView()->Initialize(low, high, high, true);
    ShowStatChanges(*AfterUserFootballer);
}

void TrainingSynthesisResultDialog::ShowStatChanges(const UserFootballer& now) {
    const UserFootballer& before = *BeforeUserFootballer;
    Level->SetText(before.level, now.level);
    Abilitys->ForEach([&](FootballerAbilityType ability, AbilityRow& row) {
        row.SetText(before.GetAbilityCurrent(ability, noPosition),
                    now.GetAbilityCurrent(ability, noPosition));
    });
    BonusPoint->SetText(before.GetBonusPoint(), now.GetBonusPoint());
}

void TrainingSynthesisResultDialog::LevelUp() {
    constexpr float seconds = 0.5f;
    Play(SoundResourceID::OXU_SysSE_20);
    auto effect = LevelUpEffectObject;
    engine::Tween::StopAll(effect);
    effect->SetActive(true);
    engine::SetOpacity(*effect, 1);
    engine::Tween::Value(effect, 0.4f, 1.6f, {.seconds = seconds},
                         {effect, [effect](float size) {
                              effect->transform.SetLocalScale({size, size, 1});
                          }});
    engine::Tween::Fade(effect, 0,
                        {.seconds = seconds, .onEnd = {effect, [effect] { effect->SetActive(false); }}});
}

void TrainingSynthesisResultDialog::ShowGauge() {
    const int now = static_cast<int>(GaugeView()->GaugeSlider()->Value);
    // After enhancement training, the label shows the experience gained since the last level-up. After limit
    // break training, it shows the total number of limit break points.
    const int from = IsEnhancement ? low : 0;
    GaugeTexts[!IsEnhancement]->SetText(low == high ? "0/0" : Join(now - from, "/", high - from));
}

REGISTER_COMPONENT(TrainingSynthesisResultDialog)

}  // namespace game
