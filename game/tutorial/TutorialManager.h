#pragma once
#include <set>
#include <string>

#include "engine/core/Action.h"
#include "engine/draw/Camera.h"
#include "game/core/Singleton.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/tutorial/TutorialID.h"

namespace game {

// Explains screens to new players, each once: over the screen itself, control by control, or in a dialog.
// Finished tutorials are kept in the settings and told to the server.
class TutorialManager : public Singleton<TutorialManager> {
public:
    engine::Ptr<engine::SceneObject> TutorialParent;        // views stand below it
    engine::Ptr<engine::Camera> CameraMask;                 // shows them, above header and footer
    engine::Ptr<engine::SceneObject> TutorialPrefabObject;  // the open view
    std::set<int> CurrentTutorialIDs;                       // finished ones
    std::string InputName;                                  // what the first tutorial was told of the club
    int SelectEmblemItemID = 1016;
    int SelectUniformItemID = 1020;

    // What the screen that asks for a sub tutorial shows of itself, one a page; set before each request.
    std::vector<engine::Ptr<TutorialAttention>> MaskRectTransforms;

    // Every screen asks for its tutorial at the end of its start, and goes on when this ends: the player has
    // seen it, or needn't see it now.
    engine::Routine PlayCoroutine(TutorialID tutorialID, TutorialType tutorialType);

    bool IsDue(TutorialID tutorialID) const;
    static bool HasTexts(TutorialID tutorialID);
    void Remember(TutorialID tutorialID);  // it is finished

    void Initialize();                                // reads the finished ones again
    engine::Answer<bool> SetFinishInitTutorialApi();  // tells the server

private:
    using Texts = std::vector<TutorialTextMaster>;

    static Texts TextsOf(TutorialID tutorialID);
    // Whether it was seen to its end.
    engine::Answer<bool> StartTutorial(TutorialID tutorialID, TutorialType tutorialType, Texts texts);
    engine::Routine Finish(TutorialID tutorialID, TutorialType tutorialType);

    BOOST_DESCRIBE_CLASS(TutorialManager, (Singleton<TutorialManager>), (TutorialParent, CameraMask), (), ())
};

}  // namespace game
