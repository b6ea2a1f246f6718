#include "engine/anim/Tween.h"

#include <glm/common.hpp>
#include <memory>

#include "engine/anim/Curve.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/core/TypeInfo.h"

namespace engine {
namespace {

constexpr double tolerance = 1e-6;  // in seconds; compensates for rounding errors in accumulated time

struct RunningTween {
    Ptr<SceneObject> object;
    Tween::Timing timing;
    std::function<void()> begin;       // reads the initial value from the object; may be null
    std::function<void(float)> apply;  // updates the object to the given eased progress (0: start, 1: end)
    double startTime = Time::Now() + timing.delay;
    bool hasBegun = false, isOver = false;

    void Step() {
        if (!object) isOver = true;
        if (isOver || Time::Now() < startTime - tolerance) return;
        if (!hasBegun) {
            hasBegun = true;
            if (begin) begin();
        }

        const double elapsed = Time::Now() - startTime;
        const bool hasReachedEnd = elapsed >= timing.seconds - tolerance;
        apply(hasReachedEnd ? 1 : ApplyEase(timing.ease, float(elapsed / timing.seconds)));

        const bool wasStopped = isOver;  // by a callback in `apply`
        if (!hasReachedEnd || wasStopped) return;
        isOver = true;
        timing.onEnd();
    }
};

class RunningTweens {
public:
    RunningTweens() {
        AddStep(Stage::Tweens, [this] { Step(); });
    }

    // This singleton is never destroyed, because the frame loop holds a pointer to it.
    static RunningTweens& Instance() {
        static RunningTweens& tweens = *new RunningTweens;
        return tweens;
    }

    // Iterates by index, because callbacks may start other tweens during the loop.
    void Step() {
        for (std::size_t i = 0; i < list.size(); ++i) {
            std::shared_ptr<RunningTween> tween = list[i];
            bool hasSucceeded = false;
            RunCatchingErrors("a tween", [&] {
                tween->Step();
                hasSucceeded = true;
            });
            if (!hasSucceeded) tween->isOver = true;
        }
        std::erase_if(list, [](const auto& tween) { return tween->isOver; });
    }

    std::vector<std::shared_ptr<RunningTween>> list;
};

void Start(const Ptr<SceneObject>& object, Tween::Timing timing, std::function<void()> begin,
           std::function<void(float)> apply) {
    if (!object) return;
    RunningTweens::Instance().list.push_back(std::make_shared<RunningTween>(
        RunningTween{object, std::move(timing), std::move(begin), std::move(apply)}));
}

// The field that stores the opacity of an object. Empty if none of its components has such a field.
struct AlphaField {
    Ptr<Component> component;
    const FieldInfo* info = nullptr;

    explicit AlphaField(const SceneObject& object) {
        for (const auto& candidate : object.Components()) {
            const FieldInfo* field = candidate->Type().Field("Alpha");
            if (!field || field->type->channels != 1) continue;
            component = candidate;
            info = field;
            return;
        }
    }
    explicit operator bool() const { return info != nullptr; }
    void* Address() const { return info->address(*component); }
};

}  // namespace

void Tween::Value(const Ptr<SceneObject>& object, float from, float to, Timing timing, Action<float> onStep) {
    Start(object, std::move(timing), nullptr,
          [from, to, onStep = std::move(onStep)](float progress) { onStep(glm::mix(from, to, progress)); });
}

void Tween::Move(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing) {
    auto from = std::make_shared<glm::vec3>();
    Start(
        object, std::move(timing), [=] { *from = object->transform.Position(); },
        [=](float progress) { object->transform.SetPosition(glm::mix(*from, to, progress)); });
}

void Tween::MoveLocal(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing) {
    auto from = std::make_shared<glm::vec3>();
    Start(
        object, std::move(timing), [=] { *from = object->transform.LocalPosition(); },
        [=](float progress) { object->transform.SetLocalPosition(glm::mix(*from, to, progress)); });
}

void Tween::MoveAlong(const Ptr<SceneObject>& object, std::vector<glm::vec3> points, Timing timing) {
    if (points.empty()) return;
    Start(object, std::move(timing), nullptr, [object, curve = Curve(std::move(points))](float progress) {
        object->transform.SetPosition(curve.At(progress));
    });
}

void Tween::Fade(const Ptr<SceneObject>& object, float to, Timing timing) {
    auto from = std::make_shared<float>();
    Start(
        object, std::move(timing), [=] { *from = Opacity(*object); },
        [=](float progress) { SetOpacity(*object, glm::mix(*from, to, progress)); });
}

void Tween::StopAll(const Ptr<SceneObject>& object) {
    for (auto& tween : RunningTweens::Instance().list)
        if (tween->object == object) tween->isOver = true;
}

bool Tween::IsRunning(const Ptr<SceneObject>& object) {
    for (auto& tween : RunningTweens::Instance().list)
        if (object && tween->object == object && !tween->isOver) return true;
    return false;
}

float Opacity(const SceneObject& object) {
    const AlphaField field(object);
    return field ? float(field.info->type->get(field.Address(), 0)) : 1;
}

void SetOpacity(const SceneObject& object, float alpha) {
    const AlphaField field(object);
    if (!field) return;
    field.info->type->set(field.Address(), 0, alpha);
    field.component->OnFieldsChanged();
}

}  // namespace engine
