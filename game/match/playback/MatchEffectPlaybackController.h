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

// An effect at a moment of its pattern: fixed to somebody or something, or a trail of the ball.
struct MatchPatternEffectData {
    float DelayTime = 0;
    float Time = 0;  // how long it lasts; 0: until the scene's effects end
    MatchEffectType EffectName = MatchEffectType::Test;
    DirectionTargetType TargetType =
        DirectionTargetType::DefaultObject;  // the pattern's own footballer, or the ball
    BodyTargetType BodyTarget = BodyTargetType::Body;
    glm::vec3 PositionOffset{0};
    bool IsStop = false;  // ends the effect instead

    engine::Ptr<engine::SceneObject> EffectObject;
    float ElapsedTime = 0;
    bool IsPlay = false;
    engine::Ptr<engine::SceneObject> LinkTransform;
    bool IsEnabled = false;
    bool IsSkill = false;
    std::string BallTrail;
};
BOOST_DESCRIBE_STRUCT(MatchPatternEffectData, (),
                      (DelayTime, Time, EffectName, TargetType, BodyTarget, PositionOffset, IsStop))

// Plays the effects of one pattern. Those of skills take the place of the scene's own, and don't appear
// without a skill.
class MatchEffectPlaybackController {
public:
    // The names of a skill's effects, one a kind.
    struct SkillMaster {
        std::string AuraEffect, PositionEffect, HitEffect, AreaEffect, TailEffect;
        bool IsUseMasterEffectName = false;

        void EffectNameSetUp(const SkillNormalMaster* normal, const MasterSkillSpecialMaster* special);
        std::string PathOf(MatchSkillEffectType kind) const;  // empty without a skill, or for other kinds
    };

    void Initialze(const std::vector<MatchPatternEffectData>& effectDatas,
                   const engine::Ptr<MatchFootballerController>& footballer, const std::string& name,
                   const SkillMaster& skill);
    void Update();

private:
    void SetUp(MatchPatternEffectData& data, const std::string& name, const SkillMaster& skill);
    void SetLinkTransform(MatchPatternEffectData& data);
    void Start(MatchPatternEffectData& data);
    void StartGachaTrail(MatchPatternEffectData& data);
    void Stop(MatchPatternEffectData& data);

    std::vector<MatchPatternEffectData> EffectDatas;
    engine::Ptr<MatchFootballerController> FootballerController;
};

}  // namespace game
