#pragma once
#include "game/models/SimpleFootballerModelController.h"

// Shows a footballer who plays a sequence of motions: looped ones twice, all others once. All footballers of
// a scene start at the same time, as soon as their assets are loaded.
class StagedFootballer : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Routine Start();

    int Card = 10101, Kit = 1, Boots = 7020;
    game::BodyType Body = game::BodyType::FPShort;
    std::vector<std::string> Motions;
    float Time = 0;  // seconds of the sequence that are skipped at the start
    float Alpha = 1;
    bool IsMirrored = false, IsStill = false;
    engine::Ptr<engine::Animator> animator;
    std::size_t next = 1;

    BOOST_DESCRIBE_CLASS(StagedFootballer, (engine::Component), (), (),
                         (Card, Kit, Boots, Body, Motions, Time, Alpha, IsMirrored, IsStill))
};
