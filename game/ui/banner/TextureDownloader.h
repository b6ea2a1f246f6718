#pragma once
#include <map>
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/resources/Texture.h"
#include "game/core/Singleton.h"

namespace game {

// Where banner pictures lie on the asset host, for the language shown.
namespace Utility {
std::string GetBannerUrlHead();
}

// Fetches single pictures by their address: banners, boards in the stadium. A download goes on when the
// screen that asked for it has gone; nobody is told of a failure, so nobody may wait for the callback.
class TextureDownloader : public Singleton<TextureDownloader> {
public:
    using Finished = engine::Action<engine::TextureRef>;

    static constexpr int MaxRetryCount = 5;  // attempts

    // For an owner that may go meanwhile: then there is no callback. A cached picture stays for the whole
    // run.
    static engine::Routine StartDownload(engine::Ptr<engine::SceneObject> owner, std::string url,
                                         Finished callbackOnFinished, bool isCache);

    // A picture of the banner folder in the player's language, "/home_shop.png"; at once when it is cached,
    // nothing when it can't be had.
    engine::Answer<engine::TextureRef> BannerDownLoadCheck(std::string url, bool isCache = true);

    static void ClearBannerTextureDic() { BannerTextureDic.clear(); }
    static inline std::map<std::string, engine::TextureRef> BannerTextureDic;  // by full address

private:
    engine::Routine Download(engine::Ptr<engine::SceneObject> owner, std::string url,
                             Finished callbackOnFinished, bool isCache);

    BOOST_DESCRIBE_CLASS(TextureDownloader, (Singleton<TextureDownloader>), (), (), ())
};

}  // namespace game
