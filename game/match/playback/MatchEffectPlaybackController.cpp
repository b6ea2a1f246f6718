/*
 * Turns the effect cues of a pattern into scene objects or ball trails and plays them on time.
 * Initialze copies the cues and resolves each one through SetUp; after that, Update takes the
 * copies through waiting, Start and Stop. Objects are shared through the manager's
 * EffectPrefabObjects map, so a later cue with the same key works on the same object. Trails have
 * no object and go through the ball manager instead. A stopped cue stays off until Initialze sets
 * the cues up again.
 */
#include "game/match/playback/MatchEffectPlaybackController.h"

#include "engine/core/Time.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/playback/ParticleActiveController.h"
#include "game/match/tracks/MatchBallManager.h"

namespace game {

using engine::ParticleEffect;
using engine::Ptr;
using engine::SceneObject;
using Kind = MatchSkillEffectType;

namespace {

// Activates the object before its particles are played. An object without a ParticleEffect is just
// made visible.
void Show(const Ptr<SceneObject>& effect) {
    effect->SetActive(true);
    if (auto particles = effect->Get<ParticleEffect>()) particles->Play();
}

// Returns the trail that the ball leaves when the gacha animation reveals a footballer of this rarity.
MatchEffectType TrailOfRarity(int rarityID) {
    // Both limits are inclusive. If they were 2 and 4, rarity 2 would give Lv1, rarities 3 and 4
    // Lv2, and rarity 5 Lv3.
    if (rarityID <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV1_MAX"))
        return MatchEffectType::GachaTrailEffectLoopLv1;
    if (rarityID <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV2_MAX"))
        return MatchEffectType::GachaTrailEffectLoopLv2;
    return MatchEffectType::GachaTrailEffectLoopLv3;
}

// Returns the trail for a goalkeeper or an item. Returns nothing for outfield players, whose trail is already
// visible.
std::optional<MatchEffectType> TrailOf(const MatchSceneData::GachaResult& result) {
    // This check must come first, because the ID of an item can't be looked up in the footballer
    // database.
    if (!result.IsFootballer()) return MatchEffectType::GachaTrailEffectLoopLv1;
    const auto footballer = FootballerDatabase::Get(result.ID);
    const auto position = FootballerDatabaseExtension::GetBasePosition(footballer);
    if (position != FootballerPositionType::Gk) return std::nullopt;
    return TrailOfRarity(footballer.RarityId);
}

}  // namespace

// The normal skill wins if both rows are given. If both are null, nothing is changed, so a new
// SkillMaster keeps its flag at false and PathOf returns an empty string.
void MatchEffectPlaybackController::SkillMaster::EffectNameSetUp(const SkillNormalMaster* normal,
                                                                 const MasterSkillSpecialMaster* special) {
    // A generic lambda, because the two row types are separate structs that share these field
    // names.
    auto copyNames = [this](const auto& row) {
        AuraEffect = row.AuraEffect;
        PositionEffect = row.PositionEffect;
        HitEffect = row.HitEffect;
        AreaEffect = row.AreaEffect;
        TailEffect = row.TailEffect;
        IsUseMasterEffectName = true;
    };
    if (normal)
        copyNames(*normal);
    else if (special)
        copyNames(*special);
}

std::string MatchEffectPlaybackController::SkillMaster::PathOf(Kind kind) const {
    if (!IsUseMasterEffectName) return "";
    switch (kind) {
        case Kind::Hit:
            return GetResourcesPath(kind) + HitEffect;
        case Kind::Trail:
            return GetResourcesPath(kind) + TailEffect;
        case Kind::Burst:
            // The names differ here: the burst effect comes from the PositionEffect column.
            return GetResourcesPath(kind) + PositionEffect;
        case Kind::Aura:
            return GetResourcesPath(kind) + AuraEffect;
        case Kind::Area:
            return GetResourcesPath(kind) + AreaEffect;
        default:
            return "";
    }
}

void MatchEffectPlaybackController::Initialze(const std::vector<MatchPatternEffectData>& effectDatas,
                                              const Ptr<MatchFootballerController>& footballer,
                                              const std::string& name, const SkillMaster& skill) {
    EffectDatas = effectDatas;
    // Must be set before the loop, because SetUp reaches LinkOf, which reads it to find the parent
    // of an effect.
    FootballerController = footballer;
    for (MatchPatternEffectData& cue : EffectDatas) SetUp(cue, name, skill);
}

// Finds or creates the object of an effect. Disables the effect if it is a placeholder for a skill effect,
// and the footballer uses no skill.
void MatchEffectPlaybackController::SetUp(MatchPatternEffectData& cue, const std::string& name,
                                          const SkillMaster& skill) {
    auto& manager = MatchManager();
    const Kind kind = KindOf(cue.EffectName);
    const std::string skillPath = skill.PathOf(kind);
    const std::string defaultPath = GetResourcesPath(cue.EffectName);
    cue.IsEnabled = true;
    // Trails get no object and no entry in the map. The cue stays enabled even without a skill;
    // Start then checks IsSkill before it changes the trail.
    if (kind == Kind::Trail) {
        cue.IsSkill = manager.IsToolMode || !skillPath.empty();
        cue.BallTrail = manager.IsToolMode ? defaultPath : skillPath;
        return;
    }

    const int ballNumber = manager.BallManager() ? manager.BallManager()->CurrentNumber : 0;
    // The kind, the track and the ball number make up the key. For example, an aura (kind 4) on a
    // track named "a" with ball 0 gets "4a0". The path isn't part of it, so a second aura on that
    // track reuses the first object even if its own prefab differs.
    const std::string key = std::to_string(static_cast<int>(kind)) + name + std::to_string(ballNumber);
    const auto existing = manager.EffectPrefabObjects.find(key);
    if (existing != manager.EffectPrefabObjects.end()) {
        cue.EffectObject = existing->second;
        // An effect that is reused from an earlier scene may still be attached to another footballer.
        if (cue.EffectObject && !cue.EffectObject->ActiveSelf()) SetLinkTransform(cue);
        return;
    }

    // These kinds don't come from a skill, so they are shown without one. Other kinds need a skill
    // path or tool mode.
    const bool isAlwaysShown = kind == Kind::Smoke || kind == Kind::GachaTrail || kind == Kind::GachaFlash;
    cue.IsEnabled = !skillPath.empty() || isAlwaysShown || manager.IsToolMode;
    if (!cue.IsEnabled) return;

    // The skill's own prefab replaces the placeholder. The default path remains for the kinds
    // above and for tool mode.
    CreateObject(cue, key, skillPath.empty() ? defaultPath : skillPath);
    // Reached only if the key had no object yet, so reusing an aura doesn't play the sound again.
    // It is requested during setup, before DelayTime has passed.
    if (kind == Kind::Aura) SoundManager::Instance()->PlaySound(SoundResourceID::OXU_inGameSE_08);
}

// Creates the effect from its prefab. Later scenes reuse it under the same key.
void MatchEffectPlaybackController::CreateObject(MatchPatternEffectData& cue, const std::string& key,
                                                 const std::string& path) {
    const Ptr<SceneObject> effect = MatchManager().CreateEffect(path);
    // The cue then has no object, which Start and Stop tolerate. The key isn't registered either,
    // so the next setup tries to create the effect again.
    if (!effect) return;
    cue.EffectObject = effect;
    SetLinkTransform(cue);
    // Stays hidden until Start shows it after the delay.
    effect->SetActive(false);
    MatchManager().EffectPrefabObjects[key] = effect;
}

// Returns the object that the effect is attached to.
Ptr<SceneObject> MatchEffectPlaybackController::LinkOf(const MatchPatternEffectData& cue) const {
    // An explicit target takes precedence. A default target means the body part of the footballer
    // or, for a controller without a footballer, the ball.
    if (cue.TargetType != DirectionTargetType::DefaultObject)
        return MatchManager().GetTargetTransform(cue.TargetType, cue.BodyTarget);
    if (FootballerController) return FootballerController->BodyTransforms[cue.BodyTarget];
    return MatchManager().GetTargetTransform(DirectionTargetType::Ball, cue.BodyTarget);
}

// Attaches the effect to a footballer, the ball or another object.
void MatchEffectPlaybackController::SetLinkTransform(MatchPatternEffectData& data) {
    const Ptr<SceneObject> link = LinkOf(data);
    data.LinkTransform = link;
    if (!link || !data.EffectObject) return;

    // The parent must be set first, because the local scale and position below are relative to it.
    data.EffectObject->SetParent(link);
    // Stores the link, not the effect, in the manager. This happens for any kind of effect whose
    // link sits directly below an object named "player".
    if (link->Parent() && link->Parent()->name == "player") MatchManager().GachaFlashEffectObject = link;
    data.EffectObject->transform.SetLocalScale(1);
    data.EffectObject->transform.SetLocalPosition(data.PositionOffset);
    data.EffectObject->transform.SetRotation({1, 0, 0, 0});
}

// Disabled cues are skipped entirely, so their clocks stand still too.
void MatchEffectPlaybackController::Update() {
    for (MatchPatternEffectData& cue : EffectDatas)
        if (cue.IsEnabled) UpdateEffect(cue);
}

// Starts the effect after its delay. Stops it when its time is over or its footballer is hidden.
void MatchEffectPlaybackController::UpdateEffect(MatchPatternEffectData& cue) {
    cue.ElapsedTime += engine::Time::Delta();
    // Checked before the delay: a cue whose footballer is hidden is ended for good, even if it
    // hasn't started yet. It doesn't resume when he becomes visible again.
    const bool isHidden = FootballerController && !FootballerController->IsModelVisible();
    if (isHidden) {
        Stop(cue);
        return;
    }
    if (cue.ElapsedTime < cue.DelayTime) return;

    // Effects move with the footballer but don't rotate with him.
    if (cue.EffectObject) cue.EffectObject->transform.SetRotation({1, 0, 0, 0});
    // A stop cue has no effect of its own to play. It ends an effect that another cue started,
    // because cues of the same kind on the same track share one object.
    if (cue.IsStop) {
        Stop(cue);
        return;
    }
    // IsPlay makes sure that Start runs once, although this point is reached on every update after
    // the delay.
    if (!cue.IsPlay) Start(cue);

    // Repeated on each update while the flash is enabled, including the one in which Start has
    // just run.
    if (KindOf(cue.EffectName) == Kind::GachaFlash) {
        MatchManager().BallManager()->ChangeTrailEffect(
            GetResourcesPath(MatchEffectType::GachaTrailEffectLoopLv1));
        MatchManager().BallController->EffectController(true);
    }
    // ElapsedTime also counts the delay, so the delay is added to the duration. With DelayTime 0.5
    // and Time 2, the effect starts at 0.5 seconds and stops at 2.5. With Time 0, this check
    // doesn't end it.
    const bool isOver = cue.Time > 0 && cue.ElapsedTime >= cue.Time + cue.DelayTime;
    if (isOver) Stop(cue);
}

// Marks the cue as played even if there is nothing to show, for example a trail cue without a
// skill, which leaves the ball's current trail alone.
void MatchEffectPlaybackController::Start(MatchPatternEffectData& cue) {
    cue.IsPlay = true;
    const auto& balls = MatchManager().BallManager();
    const Kind kind = KindOf(cue.EffectName);
    if (kind == Kind::GachaTrail) {
        StartGachaTrail(cue);
    } else if (kind == Kind::Trail) {
        if (cue.IsSkill) balls->ChangeTrailEffect(cue.BallTrail);
    } else {
        if (kind == Kind::GachaFlash)
            balls->ChangeTrailEffect(GetResourcesPath(MatchEffectType::GachaFlashEffect_01));
        if (cue.EffectObject) Show(cue.EffectObject);
    }
}

// Shows the ball's trail when the gacha animation reveals a goalkeeper or an item.
void MatchEffectPlaybackController::StartGachaTrail(MatchPatternEffectData& cue) {
    auto& manager = MatchManager();
    auto showTrail = [&manager](std::optional<MatchEffectType> trail) {
        // For outfield players there is no path to set, but the ball's effects are still switched
        // on below.
        if (trail) manager.BallManager()->ChangeTrailEffect(GetResourcesPath(*trail));
        manager.BallController->EffectController(true);
    };
    // CurrentHighLightData must be set before a gacha trail starts, in tool mode too, because it
    // is read before the mode is checked.
    const auto& result = manager.CurrentHighLightData->GachaResultDatas;
    const bool isKeeperOrItem = manager.BallEffectAlwaysOn;
    if (isKeeperOrItem) showTrail(TrailOf(result));
    // Comes second, so in tool mode the Lv1 trail replaces one chosen by rarity.
    if (manager.IsToolMode) showTrail(MatchEffectType::GachaTrailEffectLoopLv1);
    if (cue.EffectObject && (manager.IsToolMode || result.ID == 0)) Show(cue.EffectObject);
}

// Ends the cue, but leaves its object in the EffectPrefabObjects map.
void MatchEffectPlaybackController::Stop(MatchPatternEffectData& data) {
    if (KindOf(data.EffectName) == Kind::Trail) {
        MatchManager().BallManager()->ChangeTrailEffect();
    } else if (data.EffectObject) {
        if (auto particles = data.EffectObject->Get<ParticleEffect>()) particles->Stop();
        // An object with a ParticleActiveController is handed over to it. Without one, the object
        // is hidden at once.
        if (auto fadeOut = data.EffectObject->Get<ParticleActiveController>())
            fadeOut->DestroyRequest();
        else
            data.EffectObject->SetActive(false);
    }
    // Takes the cue out of Update. Only SetUp enables it again.
    data.IsEnabled = false;
    data.ElapsedTime = 0;
}

}  // namespace game
