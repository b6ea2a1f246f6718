#pragma once
#include <set>
#include <string>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/tutorial/TutorialID.h"

namespace game {

// Explains screens to new players, each once: finished tutorials are kept in the settings.
class TutorialManager : public Singleton<TutorialManager> {
public:
    engine::Ptr<engine::SceneObject> TutorialPrefabObject;  // the open view
    std::set<int> CurrentTutorialIDs;                       // finished ones
    std::string InputName;                                  // what the first tutorial was told of the club
    int SelectEmblemItemID = 1016;
    int SelectUniformItemID = 1020;

    // What the screen that asks for a sub tutorial shows of itself, one a page; set before each request.
    std::vector<engine::Ptr<TutorialAttention>> MaskRectTransforms;

    // Every screen asks for its tutorial at the end of its start, and goes on when this ends.
    engine::Routine PlayCoroutine(TutorialID tutorialID, TutorialType tutorialType);

    void Initialize();                                // reads the finished ones again
    engine::Answer<bool> SetFinishInitTutorialApi();  // tells the server

    BOOST_DESCRIBE_CLASS(TutorialManager, (Singleton<TutorialManager>), (), (), ())
};

}  // namespace game
