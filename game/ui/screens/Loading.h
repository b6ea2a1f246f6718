#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "game/core/GameDefinition.h"
#include "game/core/Singleton.h"

namespace game {

class TipsLoadUIController;

// Tells the player that the game is busy: a mask that takes all touches, a small busy mark, and for long
// waits a page of tips. Mask and mark are counted. Begin and End may stand in different classes, and what a
// scene began ends with it; a routine that does both holds a LoadingHold instead.
class Loading : public Singleton<Loading> {
public:
    void Begin(LoadType type);                // mask and mark, or the tips
    void End(LoadType type);                  //
    void BeginOperatingLimit(LoadType type);  // the mask alone
    void EndOperatingLimit(LoadType type);
    void ForcedTermination(LoadType type);  // nothing is busy any more, whoever still holds it
    void Resume();                          // all that it ended and that still goes on is busy again

    bool IsLoading() const;
    bool IsLimit() const;
    bool getIsMaskPanelON() const { return MaskPanel && MaskPanel->ActiveSelf(); }

    void Regist(const engine::Ptr<engine::SceneObject>& object);  // places it on the loading layer
    void EndOfScene();                                            // by the scene switcher

    engine::Ptr<engine::SceneObject> MaskPanel;
    engine::Ptr<engine::SceneObject> LoadingMark;
    engine::Ptr<engine::CanvasGroup> MarkPicture;  // follows the mark, less hastily
    engine::Ptr<engine::SceneObject> LoadingCanvasParent;
    engine::Ptr<engine::SceneObject> TipsLoadingObject;  // while the tips are open
    std::vector<std::string> TitleTipsTextList;
    std::vector<std::string> BodyTipsTextList;
    int MaxTipsNum = 10;

    void OnCreated() override;
    void OnFrame() override;

private:
    friend class LoadingHold;

    // By Begin, until End or the end of the scene.
    struct Count {
        int begun = 0;
        int terminated = 0;
        void End() {
            if (int& open = begun > 0 ? begun : terminated; open > 0) --open;
        }
    };
    struct Hold {
        bool isMarked;
        bool isTerminated = false;
    };

    void OpenTips();
    void CloseTips();
    void Show();

    Count LoadingCount, LimitCount;
    std::vector<std::shared_ptr<Hold>> holds;
    bool wasBusy = false;
    float unchangedFor = 0;  // seconds

    BOOST_DESCRIBE_CLASS(Loading, (Singleton<Loading>),
                         (MaskPanel, LoadingMark, MarkPicture, LoadingCanvasParent, MaxTipsNum), (), ())
};

// The busy state of one piece of work, which ends with this object, however the work ends. Lives across
// scenes.
class LoadingHold {
public:
    enum class Kind { Lock, LockAndMark };

    explicit LoadingHold(Kind kind = Kind::LockAndMark);
    LoadingHold(LoadingHold&& other) noexcept = default;
    LoadingHold& operator=(LoadingHold other) noexcept {
        std::swap(hold, other.hold);
        return *this;
    }
    ~LoadingHold() { Release(); }

    void Release();

private:
    std::shared_ptr<Loading::Hold> hold;
};

}  // namespace game
