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
// waits. The mask and the icon are displayed until End has been called as often as Begin, or until the screen
// changes. To display them during a single routine, use a LoadingScope instead.
class Loading : public Singleton<Loading> {
public:
    void Begin(LoadType type);  // Normal: blocks touches and shows a busy icon. Tips: shows a page of tips
    void End(LoadType type);
    void BeginOperatingLimit(LoadType type);  // like Begin, but without the busy icon
    void EndOperatingLimit(LoadType type);
    // ForcedTermination hides the loading indicator and any fade even if requests are still running, for
    // example to display an error dialog. Resume displays the indicator again if they are still running.
    void ForcedTermination(LoadType type);
    void Resume();

    bool IsLoading() const;  // returns true if the busy icon must be displayed
    bool IsLimit() const;    // returns true if touches must be blocked
    bool getIsMaskPanelON() const { return MaskPanel && MaskPanel->ActiveSelf(); }

    // Adds an object to the canvas of the loading indicator.
    void Regist(const engine::Ptr<engine::SceneObject>& object);
    void OnSceneEnd();  // called when the screen changes; ends the effect of all Begin calls

    engine::Ptr<engine::SceneObject> MaskPanel;
    engine::Ptr<engine::SceneObject> LoadingMark;  // invisible; active while IsLoading() is true
    // The busy icon. It fades in and out with a short delay.
    engine::Ptr<engine::CanvasGroup> IconGroup;
    engine::Ptr<engine::SceneObject> LoadingCanvasParent;
    engine::Ptr<engine::SceneObject> TipsLoadingObject;  // the page of tips; null if it isn't displayed
    std::vector<std::string> TitleTipsTextList;
    std::vector<std::string> BodyTipsTextList;
    int MaxTipsNum = 10;

    void OnCreated() override;
    void OnFrame() override;

private:
    friend class LoadingScope;

    // Number of Begin calls without a matching End. ForcedTermination moves it to `terminatedCount`, so
    // Resume can restore it.
    struct Count {
        int beginCount = 0;
        int terminatedCount = 0;
        void End() {
            if (beginCount > 0)
                --beginCount;
            else if (terminatedCount > 0)
                --terminatedCount;
        }
        void Terminate() {
            terminatedCount = beginCount;
            beginCount = 0;
        }
        void Resume() {
            beginCount += terminatedCount;
            terminatedCount = 0;
        }
    };
    struct ScopeState {
        bool showsIcon = true;
        bool isTerminated = false;  // true from ForcedTermination until Resume
    };

    void OpenTips();
    void CloseTips();
    void ShowOrHideMask();

    Count LoadingCount, LimitCount;
    std::vector<std::shared_ptr<ScopeState>> scopes;
    bool wasBusy = false;
    float secondsSinceChange = 0;  // time since the last change of wasBusy, in seconds

    BOOST_DESCRIBE_CLASS(Loading, (Singleton<Loading>),
                         (MaskPanel, LoadingMark, IconGroup, LoadingCanvasParent, MaxTipsNum), (), ())
};

// Displays the loading indicator as long as this object exists, even if the screen changes. Use it as a local
// variable of a routine, so the indicator also disappears if the routine fails.
class LoadingScope {
public:
    // Lock only blocks touches. LockAndIcon also displays the icon, and the back key doesn't leave the screen.
    enum class Kind { Lock, LockAndIcon };

    explicit LoadingScope(Kind kind = Kind::LockAndIcon);
    LoadingScope(LoadingScope&& other) noexcept = default;
    LoadingScope& operator=(LoadingScope other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~LoadingScope() { Release(); }

    void Release();

private:
    std::shared_ptr<Loading::ScopeState> state;
};

}  // namespace game
