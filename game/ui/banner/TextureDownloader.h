#pragma once
#include <map>
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/resources/Texture.h"
#include "game/core/Singleton.h"

namespace game {

// Returns the URL of the folder that contains the banner images in the current language.
namespace Utility {
std::string GetBannerUrlHead();
}

// Downloads individual images by URL, such as banners and the advertising boards of the stadium. A download
// continues even if the screen that requested it is closed. If a download fails, its routine ends without
// calling the callback.
class TextureDownloader : public Singleton<TextureDownloader> {
public:
    using FinishedCallback = engine::Action<engine::TextureRef>;

    // Maximum number of attempts per download, including the first one.
    static constexpr int MaxRetryCount = 5;

    // Downloads an image and passes its texture to the callback, unless the owner has been destroyed in the
    // meantime. If isCache is true, the texture is also stored in BannerTextureDic.
    static engine::Routine StartDownload(engine::Ptr<engine::SceneObject> owner, std::string url,
                                         FinishedCallback callbackOnFinished, bool isCache);

    // Returns the texture of an image in the banner folder, such as "/home_shop.png". Uses the cache if
    // possible. Returns null if the download fails.
    engine::Task<engine::TextureRef> BannerDownLoadCheck(std::string url, bool isCache = true);

    static void ClearBannerTextureDic() { BannerTextureDic.clear(); }
    static inline std::map<std::string, engine::TextureRef> BannerTextureDic;  // cached textures by URL

private:
    engine::Routine Download(engine::Ptr<engine::SceneObject> owner, std::string url,
                             FinishedCallback callbackOnFinished, bool isCache);

    BOOST_DESCRIBE_CLASS(TextureDownloader, (Singleton<TextureDownloader>), (), (), ())
};

}  // namespace game
