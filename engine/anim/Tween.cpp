/*
 * Keeps all running tweens in one list and steps them once per frame. Each animation function
 * reduces its job to a callback that applies an eased progress and, if it starts from the object's
 * current state, another that reads the start value, and hands both to StartTween. The list steps
 * its tweens in order and erases those marked as over after the loop. Stopping a tween only sets
 * that mark, so callbacks can start and stop tweens while the list is being stepped.
 */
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
    std::function<void()> readStartValue;  // called after the delay; may be null
    std::function<void(float)> apply;  // updates the object to the given eased progress (0: start, 1: end)
    // Must stay below `timing`, because members are initialised in the order of their declaration
    // and this one reads the delay.
    double startTime = Time::Now() + timing.delay;
    bool hasBegun = false, isOver = false;

    void Step() {
        if (!object) isOver = true;
        if (isOver || Time::Now() < startTime - tolerance) return;
        if (!hasBegun) {
            hasBegun = true;
            if (readStartValue) readStartValue();
        }

        const double elapsed = Time::Now() - startTime;
        // With a duration of 0, this is already true on the first update, so the division below
        // never has a zero divisor.
        const bool hasReachedEnd = elapsed >= timing.seconds - tolerance;
        // The last update passes exactly 1, whatever the easing function would return, so the
        // animation lands on its end value. Before that, 0.1 of 0.4 seconds gives the easing
        // function 0.25.
        apply(hasReachedEnd ? 1 : ApplyEase(timing.ease, float(elapsed / timing.seconds)));

        const bool wasStopped = isOver;  // by a callback in `apply`
        if (!hasReachedEnd || wasStopped) return;
        // Set before the call, so that IsRunning no longer counts this tween when `onEnd` asks.
        isOver = true;
        timing.onEnd();
    }
};

class RunningTweens {
public:
    RunningTweens() {
        RunEveryFrame(Stage::Tweens, [this] { Step(); });
    }

    // This singleton is never destroyed, because the frame loop holds a pointer to it.
    static RunningTweens& Instance() {
        static RunningTweens& instance = *new RunningTweens;
        return instance;
    }

    // Iterates by index, because callbacks may start other tweens during the loop.
    void Step() {
        for (std::size_t i = 0; i < tweens.size(); ++i) {
            // Holds its own reference, because a callback that starts a tween may reallocate the
            // vector. The new tween is appended and thus gets its first step in this same loop.
            std::shared_ptr<RunningTween> tween = tweens[i];
            bool hasSucceeded = false;
            RunCatchingErrors("a tween", [&] {
                tween->Step();
                hasSucceeded = true;
            });
            // An exception skips the assignment above. Without this line, the failed tween would
            // be stepped again in the next frame.
            if (!hasSucceeded) tween->isOver = true;
        }
        // Erasing during the loop would shift the indices and skip tweens.
        std::erase_if(tweens, [](const auto& tween) { return tween->isOver; });
    }

    std::vector<std::shared_ptr<RunningTween>> tweens;
};

void StartTween(const Ptr<SceneObject>& object, Tween::Timing timing, std::function<void()> readStartValue,
                std::function<void(float)> apply) {
    // Without an object nothing is started, so `onEnd` isn't called either.
    if (!object) return;
    RunningTweens::Instance().tweens.push_back(std::make_shared<RunningTween>(
        RunningTween{object, std::move(timing), std::move(readStartValue), std::move(apply)}));
}

// The field that stores the opacity of an object. Empty if none of its components has such a field.
struct AlphaField {
    Ptr<Component> component;
    const FieldInfo* field = nullptr;

    // Takes the first component with a single-channel `Alpha`. A field of that name with several
    // channels is passed over, and the search goes on.
    explicit AlphaField(const SceneObject& object) {
        for (const auto& candidate : object.Components()) {
            const FieldInfo* alpha = candidate->Type().Field("Alpha");
            const bool isNumber = alpha && alpha->type->channelCount == 1;
            if (!isNumber) continue;
            component = candidate;
            field = alpha;
            return;
        }
    }
    explicit operator bool() const { return field != nullptr; }

    float Get() const { return float(field->type->get(field->address(*component), 0)); }
    void Set(float alpha) const {
        field->type->set(field->address(*component), 0, alpha);
        component->OnFieldsChanged();
    }
};

}  // namespace

void Tween::Value(const Ptr<SceneObject>& object, float from, float to, Timing timing, Action<float> onStep) {
    StartTween(
        object, std::move(timing), /*readStartValue=*/nullptr,
        [from, to, onStep = std::move(onStep)](float progress) { onStep(glm::mix(from, to, progress)); });
}

void Tween::Move(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing) {
    // Shared by both callbacks: the first fills it once the delay is over, the second reads it on
    // each update. A captured plain vector would give each callback a separate copy.
    auto from = std::make_shared<glm::vec3>();
    StartTween(
        object, std::move(timing), [=] { *from = object->transform.Position(); },
        [=](float progress) { object->transform.SetPosition(glm::mix(*from, to, progress)); });
}

void Tween::MoveLocal(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing) {
    auto from = std::make_shared<glm::vec3>();
    StartTween(
        object, std::move(timing), [=] { *from = object->transform.LocalPosition(); },
        [=](float progress) { object->transform.SetLocalPosition(glm::mix(*from, to, progress)); });
}

// Doesn't read the current position, so an object that isn't at the start of the curve jumps there
// on the first update. An empty list starts nothing.
void Tween::MoveAlong(const Ptr<SceneObject>& object, std::vector<glm::vec3> points, Timing timing) {
    if (points.empty()) return;
    StartTween(object, std::move(timing), /*readStartValue=*/nullptr,
               [object, curve = Curve(std::move(points))](float progress) {
                   object->transform.SetPosition(curve.At(progress));
               });
}

// For an object without an alpha field, the tween still runs for its full time and calls `onEnd`,
// but changes nothing.
void Tween::Fade(const Ptr<SceneObject>& object, float to, Timing timing) {
    auto from = std::make_shared<float>();
    StartTween(
        object, std::move(timing), [=] { *from = Opacity(*object); },
        [=](float progress) { SetOpacity(*object, glm::mix(*from, to, progress)); });
}

// Leaves the object as the last update set it. Tweens that are still waiting for their delay are
// stopped as well.
void Tween::StopAll(const Ptr<SceneObject>& object) {
    for (auto& tween : RunningTweens::Instance().tweens)
        if (tween->object == object) tween->isOver = true;
}

// A tween counts as running from the moment it is started, even during its delay.
bool Tween::IsRunning(const Ptr<SceneObject>& object) {
    for (auto& tween : RunningTweens::Instance().tweens)
        if (object && tween->object == object && !tween->isOver) return true;
    return false;
}

float Opacity(const SceneObject& object) {
    const AlphaField field(object);
    return field ? field.Get() : 1;
}

void SetOpacity(const SceneObject& object, float alpha) {
    const AlphaField field(object);
    if (field) field.Set(alpha);
}

}  // namespace engine
