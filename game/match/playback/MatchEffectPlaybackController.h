#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/ParticleEffect.h"
#include "game/match/playback/MatchEffectType.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

struct SkillNormalMaster;
struct MasterSkillSpecialMaster;

// A visual effect played during a pattern (see MatchPatternBase). It is attached to a footballer or object,
// or used as the ball's trail.
struct MatchPatternEffectData {
    float DelayTime = 0;  // seconds from the start of the pattern
    float Time = 0;       // duration in seconds; 0: no time limit
    MatchEffectType EffectName = MatchEffectType::Test;
    // The object that the effect is attached to. DefaultObject: the footballer or ball whose movement
    // triggers the effect.
    DirectionTargetType TargetType = DirectionTargetType::DefaultObject;
    BodyTargetType BodyTarget = BodyTargetType::Body;
    glm::vec3 PositionOffset{0};
    bool IsStop = false;  // true to stop the effect instead of starting it

    engine::Ptr<engine::SceneObject> EffectObject;  // null for trails
    float ElapsedTime = 0;
    bool IsPlay = false;                             // the effect has been started
    engine::Ptr<engine::SceneObject> LinkTransform;  // the object that the effect is attached to
    bool IsEnabled = false;                          // false if the effect isn't shown or has ended
    // For trails: whether the footballer's skill has one, and its path relative to "Match/Effects/".
    bool IsSkill = false;
    std::string BallTrail;
};
BOOST_DESCRIBE_STRUCT(MatchPatternEffectData, (),
                      (DelayTime, Time, EffectName, TargetType, BodyTarget, PositionOffset, IsStop))

// Plays the effects of a pattern. Skill effects in the pattern are placeholders. They are replaced by the
// effects of the skill that the footballer uses, or skipped if he uses none.
class MatchEffectPlaybackController {
public:
    // The names of a skill's visual effects. A skill can have one effect of each kind (MatchSkillEffectType).
    struct SkillMaster {
        std::string AuraEffect, PositionEffect, HitEffect, AreaEffect, TailEffect;
        bool IsUseMasterEffectName = false;  // false if the footballer uses no skill

        // Sets the names from the row of a normal skill or, if that is null, of a special skill.
        void EffectNameSetUp(const SkillNormalMaster* normal, const MasterSkillSpecialMaster* special);
        // Returns the prefab path of the skill's effect of the given kind. Returns an empty string if
        // the footballer uses no skill, or if skills have no effects of this kind.
        std::string PathOf(MatchSkillEffectType kind) const;
    };

    // Prepares the effects. `name` identifies the track that they belong to: if several patterns of a track
    // contain the same kind of effect, they share one object.
    void Initialze(const std::vector<MatchPatternEffectData>& effectDatas,
                   const engine::Ptr<MatchFootballerController>& footballer, const std::string& name,
                   const SkillMaster& skill);
    void Update();

private:
    void SetUp(MatchPatternEffectData& cue, const std::string& name, const SkillMaster& skill);
    void CreateObject(MatchPatternEffectData& cue, const std::string& key, const std::string& path);
    engine::Ptr<engine::SceneObject> LinkOf(const MatchPatternEffectData& cue) const;
    void SetLinkTransform(MatchPatternEffectData& data);
    void UpdateEffect(MatchPatternEffectData& cue);
    void Start(MatchPatternEffectData& cue);
    void StartGachaTrail(MatchPatternEffectData& cue);
    void Stop(MatchPatternEffectData& data);

    std::vector<MatchPatternEffectData> EffectDatas;
    engine::Ptr<MatchFootballerController> FootballerController;
};

}  // namespace game
