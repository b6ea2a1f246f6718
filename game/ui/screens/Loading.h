#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "game/core/GameDefinition.h"
#include "game/core/Singleton.h"

namespace game {

class TipsLoadUIController;

// The loading indicator: a mask that blocks all touches, a small busy icon, and a page of tips for long
// waits. Mask and icon are displayed until every Begin has been matched by an End, or until the screen
// changes. Use a LoadingScope instead if a single routine does the work.
class Loading : public Singleton<Loading> {
public:
    void Begin(LoadType type);  // shows the mask and the icon, or the tips
    void End(LoadType type);
    void BeginOperatingLimit(LoadType type);  // shows the mask only
    void EndOperatingLimit(LoadType type);
    void ForcedTermination(LoadType type);  // hides everything, even if work is in progress
    void Resume();                          // undoes ForcedTermination for work that is still in progress

    bool IsLoading() const;
    bool IsLimit() const;
    bool getIsMaskPanelON() const { return MaskPanel && MaskPanel->ActiveSelf(); }

    void Regist(const engine::Ptr<engine::SceneObject>& object);  // moves the object to this canvas
    void OnSceneEnd();                                            // called by GameSceneManager

    engine::Ptr<engine::SceneObject> MaskPanel;
    engine::Ptr<engine::SceneObject> LoadingMark;
    engine::Ptr<engine::CanvasGroup> MarkPicture;  // the icon itself, which follows LoadingMark with a delay
    engine::Ptr<engine::SceneObject> LoadingCanvasParent;
    engine::Ptr<engine::SceneObject> TipsLoadingObject;  // null if the page of tips isn't displayed
    std::vector<std::string> TitleTipsTextList;
    std::vector<std::string> BodyTipsTextList;
    int MaxTipsNum = 10;

    void OnCreated() override;
    void OnFrame() override;

private:
    friend class LoadingScope;

    // Number of Begin calls of the current screen without a matching End. ForcedTermination moves them to
    // `terminated`.
    struct Count {
        int begun = 0;
        int terminated = 0;
        void End() {
            if (int& open = begun > 0 ? begun : terminated; open > 0) --open;
        }
    };
    struct Hold {
        bool showsMark;
        bool isTerminated = false;
    };

    void OpenTips();
    void CloseTips();
    void Update();

    Count LoadingCount, LimitCount;
    std::vector<std::shared_ptr<Hold>> holds;
    bool wasBusy = false;
    float secondsUnchanged = 0;  // seconds since wasBusy changed

    BOOST_DESCRIBE_CLASS(Loading, (Singleton<Loading>),
                         (MaskPanel, LoadingMark, MarkPicture, LoadingCanvasParent, MaxTipsNum), (), ())
};

// Shows the loading indicator during its lifetime, even if the work fails or is stopped. Not affected by
// screen changes.
class LoadingScope {
public:
    enum class Kind { Lock, LockAndMark };

    explicit LoadingScope(Kind kind = Kind::LockAndMark);
    LoadingScope(LoadingScope&& other) noexcept = default;
    LoadingScope& operator=(LoadingScope other) noexcept {
        std::swap(hold, other.hold);
        return *this;
    }
    ~LoadingScope() { Release(); }

    void Release();

private:
    std::shared_ptr<Loading::Hold> hold;
};

}  // namespace game
