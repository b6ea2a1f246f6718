#pragma once
#include "engine/anim/Animator.h"

// A footballer who does one thing after the other, each loop twice and all else to its end, from a moment on.
class StagedFootballer : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Dress();

    std::string Kit = "00001", Boots = "7020", Body = "body_00002", Head = "0000010";
    std::vector<std::string> Motions;
    float Time = 0;  // that has passed when he is first seen
    float Alpha = 1;
    bool IsMirrored = false, IsStill = false;
    engine::Ptr<engine::Animator> animator;
    std::size_t next = 1;

    BOOST_DESCRIBE_CLASS(StagedFootballer, (engine::Component), (), (),
                         (Kit, Boots, Body, Head, Motions, Time, Alpha, IsMirrored, IsStill))
};
