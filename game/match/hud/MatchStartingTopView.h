#pragma once
#include <string>

#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// One side of the line-up panel shown before kick-off: the club, its overall rating and its starters,
// goalkeeper first.
class MatchStartingTopView : public engine::Component {
public:
    static constexpr const char* ListPrefabPath = "UI/Match/Prefabs/MatchNamePrefab";
    static constexpr float ListOffset = -50;  // vertical distance between two rows

    void Initialze(engine::SpriteRef emblem, const std::string& name, int ovrValue,
                   const MatchScenePlaybackManager::Starters& footballers);

private:
    engine::Ptr<engine::Image> Emblem;
    engine::Ptr<engine::Text> NameText, OvrValueText;
    engine::Ptr<engine::SceneObject> ListParent;
    bool IsAway = false;  // true for the club on the right, whose rows are mirrored

    BOOST_DESCRIBE_CLASS(MatchStartingTopView, (engine::Component), (), (),
                         (Emblem, NameText, OvrValueText, ListParent, IsAway))
};

// A row of the line-up panel, showing one footballer.
class MatchStartingNameListView : public engine::Component {
public:
    void Initialze(const MatchFootballerInfo& footballer, bool isAway);

private:
    void MirrorLayout();

    engine::Ptr<engine::SceneObject> CaptainImageObject;
    engine::Ptr<engine::Text> NameText, PositionText;
    engine::Ptr<engine::Image> Edge, Ground;

    BOOST_DESCRIBE_CLASS(MatchStartingNameListView, (engine::Component), (), (),
                         (CaptainImageObject, NameText, PositionText, Edge, Ground))
};

}  // namespace game
