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

// Shows the tutorials that explain the screens to new players. A tutorial is shown until the player has
// finished it once. Finished tutorials are stored in the settings and reported to the server.
class TutorialManager : public Singleton<TutorialManager> {
public:
    engine::Ptr<engine::SceneObject> TutorialParent;        // parent of the tutorials that overlay a screen
    engine::Ptr<engine::Camera> CameraMask;                 // renders TutorialParent above header and footer
    engine::Ptr<engine::SceneObject> TutorialPrefabObject;  // the open tutorial in TutorialParent, or null
    std::set<int> CurrentTutorialIDs;                       // despite the name, all finished tutorials

    // The club name, emblem and kit that the player has selected in the first tutorial.
    std::string InputName;
    int SelectEmblemItemID = 1016;
    int SelectUniformItemID = 1020;

    // The areas of the current screen that a tutorial highlights, one for each page. Each screen sets them
    // before it calls PlayCoroutine.
    std::vector<engine::Ptr<TutorialAttention>> MaskRectTransforms;

    // Shows a tutorial if the player hasn't finished it yet, and waits until they have. Every screen with a
    // tutorial calls this once it has opened.
    engine::Routine PlayCoroutine(TutorialID tutorialID, TutorialType tutorialType);

    void Initialize();  // loads the list of finished tutorials from the settings

    // Reports to the server that the first tutorial is finished. Returns false if the request failed.
    engine::Task<bool> SetFinishInitTutorialApi();

private:
    using Texts = std::vector<TutorialTextMaster>;

    bool IsDue(TutorialID tutorialID) const;  // returns true if the tutorial still has to be shown
    static Texts TextsOf(TutorialID tutorialID);
    // Shows a tutorial. Returns true if the player has completed it.
    engine::Task<bool> StartTutorial(TutorialID tutorialID, TutorialType tutorialType, Texts texts);
    engine::Routine Finish(TutorialID tutorialID, TutorialType tutorialType);
    void MarkFinished(TutorialID tutorialID);

    BOOST_DESCRIBE_CLASS(TutorialManager, (Singleton<TutorialManager>), (TutorialParent, CameraMask), (), ())
};

}  // namespace game
