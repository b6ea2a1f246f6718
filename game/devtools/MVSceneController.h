#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/core/flow/SceneBase.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// The model viewer: any footballer in any kit and body, moving in any way, seen from where one likes. It
// takes pictures of heads for their icons, and shows how many figures a device can bear.
class MVSceneController : public SceneBase {
public:
    using BodyType = game::BodyType;
    // What can be stepped through.
    enum class Choice { Head, Uniform, Logo, Equipment, Body, Animation, Camera };

    engine::Routine OnStart() override;

    void OnNext(int choice);
    void OnPrevious(int choice);
    void ToggleAnimation();
    void ScratchAnimation();  // to the slider's place, while it is paused
    void ToggleBallDisplay();
    void OnGenerate();  // ten more figures, for the stress test
    void OnDelete();
    void Capture();
    void AllCapture();

private:
    struct Entry {
        std::string name;
        int number = 0;
    };
    void FillLists();
    void Step(int choice, int way);
    const Entry& Chosen(Choice choice) const {
        return lists[static_cast<std::size_t>(choice)][places[static_cast<std::size_t>(choice)]];
    }
    FootballerLook Look() const;
    void Show();
    engine::Routine LoadFootballer();
    engine::Routine AddFootballers(int count);
    engine::Routine CaptureHeads(std::size_t from, std::size_t to);
    void ApplyAnimation();

    engine::Ptr<FootballerModelParentController> Figures;
    engine::Ptr<engine::Camera> Eye;
    std::vector<engine::Ptr<engine::Text>> Labels;  // for each choice
    engine::Ptr<engine::Text> Message;
    engine::Ptr<engine::Slider> FrameSlider;
    engine::Ptr<engine::SceneObject> Ball, Controls;
    std::vector<std::string> AnimationList;

    std::array<std::vector<Entry>, 7> lists;
    std::array<std::size_t, 7> places{};
    bool isPlaying = true;
    engine::RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(MVSceneController, (SceneBase),
                         (OnNext, OnPrevious, ToggleAnimation, ScratchAnimation, ToggleBallDisplay,
                          OnGenerate, OnDelete, Capture, AllCapture),
                         (), (Figures, Eye, Labels, Message, FrameSlider, Ball, Controls, AnimationList))
};

}  // namespace game
