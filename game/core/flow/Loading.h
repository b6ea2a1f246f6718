#pragma once
#include <string>
#include <vector>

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
    void ForcedTermination(LoadType type);  // ends everything at once, running holds too

    bool IsLoading() const { return marks.Total() > 0; }
    bool IsLimit() const { return locks.Total() > 0; }
    bool getIsMaskPanelON() const { return MaskPanel && MaskPanel->ActiveSelf(); }

    void Regist(const engine::Ptr<engine::SceneObject>& object);  // places it on the loading layer
    void EndOfScene();                                            // by the scene switcher

    engine::Ptr<engine::SceneObject> MaskPanel;
    engine::Ptr<engine::SceneObject> LoadingMark;
    engine::Ptr<engine::SceneObject> LoadingCanvasParent;
    engine::Ptr<engine::SceneObject> TipsLoadingObject;  // while the tips are open
    std::vector<std::string> TitleTipsTextList;
    std::vector<std::string> BodyTipsTextList;
    int MaxTipsNum = 10;

    void OnCreated() override;

private:
    friend class LoadingHold;

    struct Count {
        int begun = 0;  // by Begin, until End or the end of the scene
        int held = 0;   // by holds
        int Total() const { return begun + held; }
    };

    void OpenTips();
    void CloseTips();
    void Show();

    Count marks, locks;
    int termination = 0;  // holds made before the last forced end are over

    BOOST_DESCRIBE_CLASS(Loading, (Singleton<Loading>),
                         (MaskPanel, LoadingMark, LoadingCanvasParent, MaxTipsNum), (), ())
};

// The busy state of one piece of work, which ends with this object, however the work ends. Lives across
// scenes.
class LoadingHold {
public:
    enum class Kind { Lock, LockAndMark };

    explicit LoadingHold(Kind kind = Kind::LockAndMark);
    LoadingHold(LoadingHold&& other) noexcept
        : kind(other.kind), termination(std::exchange(other.termination, -1)) {}
    LoadingHold& operator=(LoadingHold other) noexcept {
        std::swap(kind, other.kind);
        std::swap(termination, other.termination);
        return *this;
    }
    ~LoadingHold() { Release(); }

    void Release();

private:
    Kind kind;
    int termination = -1;  // -1: holds nothing
};

}  // namespace game
