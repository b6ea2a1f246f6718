#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/anim/UiClip.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {

// Plays UI clips on its object and the child nodes, one clip per layer at a time. Clips advance in game time,
// and the state at the end of a clip is kept. OnEnd is called even if a clip can't be loaded, because screens
// wait for it. Disabling the component or its object stops all clips.
class ClipPlayer : public Component {
public:
    std::string Folder;        // folder of the clips: Play("Open") plays the resource FOLDER/Open
    std::string PlayAtStart;   // clip to play whenever the component is enabled; none by default
    Event<std::string> OnEnd;  // called with the name of a finished clip; not called by Stop

    void Play(std::string clip) { PlayOnLayer(0, std::move(clip)); }
    void PlayOnLayer(int layer, std::string clip);
    void Stop();

    bool IsPlaying() const { return !playingClips.empty(); }
    bool IsPlaying(std::string_view clip) const { return FindPlaying(clip) != nullptr; }

    // Sets the playback speed of a clip, which also applies when the clip is played again.
    void SetSpeed(const std::string& clip, float speed) { speeds[clip] = speed; }
    // Applies the state of the clip at a normalized time (0 to 1) without playing it.
    void Show(const std::string& clip, float normalizedTime);

    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnDestroyed() override { Stop(); }
    ~ClipPlayer() override;

private:
    struct Target;
    struct PlayingClip;
    friend class ClipPlayers;

    std::shared_ptr<PlayingClip> Prepare(const std::string& clip) const;
    const PlayingClip* FindPlaying(std::string_view clip) const;
    void Step();

    std::vector<std::shared_ptr<PlayingClip>> playingClips;
    std::map<std::string, float> speeds;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Component), (Folder, PlayAtStart, OnEnd, Play, PlayOnLayer, Stop), (),
                         ())
};

}  // namespace engine
