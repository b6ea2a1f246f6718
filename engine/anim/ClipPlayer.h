#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/anim/UiClip.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {

// Plays UI clips by name on its object and the nodes below: one on each layer at a time, from its start. They
// move by game time; the last moment stays shown. A clip that is missing or wrong is told in the log and ends
// with the next frame, since screens wait for the end. Switching the object off stops them.
class ClipPlayer : public Component {
public:
    std::string Folder;        // of the clips: Play("Open") plays the resource FOLDER/Open
    std::string PlayAtStart;   // whenever the object becomes active
    Event<std::string> OnEnd;  // a clip has ended by itself, by name

    void Play(std::string clip) { PlayOn(0, std::move(clip)); }
    void PlayOn(int layer, std::string clip);
    void Stop();

    bool IsPlaying() const { return !running.empty(); }
    bool IsPlaying(std::string_view clip) const { return Find(clip) != nullptr; }

    void SetSpeed(const std::string& clip, float speed) { speeds[clip] = speed; }  // kept for later plays
    float PlayedShare(std::string_view clip) const;                                // 0 when it doesn't play
    void Show(const std::string& clip, float share);  // that moment of the clip, without playing it

    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnDestroyed() override { Stop(); }
    ~ClipPlayer() override;

private:
    struct Target;
    struct Running;
    friend class ClipPlayers;

    std::shared_ptr<Running> Prepare(const std::string& clip) const;
    const Running* Find(std::string_view clip) const;
    void Step();

    std::vector<std::shared_ptr<Running>> running;
    std::map<std::string, float> speeds;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Component), (Folder, PlayAtStart, OnEnd, Play, PlayOn, Stop), (), ())
};

}  // namespace engine
