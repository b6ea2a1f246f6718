#pragma once
#include <array>
#include <map>

#include "game/devtools/viewer/MVBallController.h"
#include "game/devtools/viewer/MVCameraManager.h"
#include "game/devtools/viewer/MVCaptureController.h"
#include "game/devtools/viewer/MVUniformTestClass.h"
#include "game/devtools/viewer/ModelViwerAnimationList.h"
#include "game/devtools/viewer/StressTestModeController.h"
#include "game/devtools/viewer/ViewerModeController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The model viewer: any footballer in any kit and body, moving in any way, seen from where one likes. It
// takes pictures of heads for their icons; its other mode fills the stage until the device can't bear more.
class MVSceneController : public SceneBase {
public:
    using BodyType = game::BodyType;
    enum class UniformTextureType { Uniform = 1, Logo, Equipment };

    engine::Routine OnStart() override;

    void SwitchModelMode();  // to the mode whose toggle is on

    void LoadPrevOrNextFootballer(bool isNext);
    void LoadFootballer();  // the one whose number stands in the field, as everything else is chosen
    void LoadPrevUniform(UniformTextureType type) { LoadUniform(type, KitOf(type).place - 1); }
    void LoadNextUniform(UniformTextureType type) { LoadUniform(type, KitOf(type).place + 1); }
    void LoadUniformDisplay(UniformTextureType type);  // the id that was typed, or the next there is

    void Capture();  // what the camera shows now
    void AllCapture();
    void RangeCapture();

    void LoadFootballerForGenerateButton();
    void DeleteAllFootballertForTestMode();

    // So many heads of the list, after the last the first again.
    static std::vector<int> HeadsFrom(const std::vector<int>& list, std::size_t count);

private:
    struct Kit {
        engine::Ptr<engine::TextInput> field;
        std::vector<int> ids;
        int place = 0;
        int Id() const { return ids[static_cast<std::size_t>(place)]; }
        void Choose(std::ptrdiff_t wanted);  // the nearest there is
    };
    using Icons = std::map<std::string, std::size_t>;  // by file name: the place of the head
    void FillLists();
    Kit& KitOf(UniformTextureType type) { return kits[static_cast<std::size_t>(type) - 1]; }
    void LoadUniform(UniformTextureType type, std::ptrdiff_t place);
    void Begin(engine::Routine work);  // instead of what is under way
    FootballerLook Look();
    engine::Routine StartLoadFootBaller();
    engine::Routine StartLoadForGenerate();
    std::string IconName(std::size_t place) const;
    engine::Routine SaveIcons(Icons icons, bool loadsEach);

    engine::Ptr<ViewerModeController> ViewerMode;
    engine::Ptr<StressTestModeController> StressTestMode;
    engine::Ptr<MVCameraManager> CameraManager;
    engine::Ptr<MVModelController> ModelController;
    engine::Ptr<MVBallController> BallController;
    engine::Ptr<MVCaptureController> CaptureController;
    engine::Ptr<MVUniformTestClass> UniformTest;
    engine::Ptr<ModelViwerAnimationList> AnimationList;
    engine::Ptr<SwitchSet> ModelModeToggles, BodyTypeToggles;
    engine::Ptr<engine::Toggle> CaptainToggle;
    engine::Ptr<engine::TextInput> FootballerNumber, RangeFrom, RangeTo;
    std::vector<engine::Ptr<engine::TextInput>> KitFields;

    std::vector<int> AllHeadList;  // a card for each head
    std::size_t CurrentFootballerListID = 0;
    std::array<Kit, 3> kits;
    engine::RoutineHandle loading;

    BOOST_DESCRIBE_NESTED_ENUM(UniformTextureType, Uniform, Logo, Equipment)
    BOOST_DESCRIBE_CLASS(MVSceneController, (SceneBase),
                         (SwitchModelMode, LoadPrevOrNextFootballer, LoadFootballer, LoadPrevUniform,
                          LoadNextUniform, LoadUniformDisplay, Capture, AllCapture, RangeCapture,
                          LoadFootballerForGenerateButton, DeleteAllFootballertForTestMode),
                         (),
                         (ViewerMode, StressTestMode, CameraManager, ModelController, BallController,
                          CaptureController, UniformTest, AnimationList, ModelModeToggles, BodyTypeToggles,
                          CaptainToggle, FootballerNumber, RangeFrom, RangeTo, KitFields))
};

}  // namespace game
