/*
 * Implements the device's services with SDL, Linux process data and the C library's heap
 * statistics. TheDevice() creates one object per service and hands out a table of pointers to
 * them, through which callers reach these otherwise private classes. Only the battery keeps state
 * between calls; the other services ask the system each time.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "engine/core/Log.h"

namespace engine {
namespace {

struct RealLanguage : SystemLanguage {
    std::string Code() override {
        // SDL allocates the whole list as one block, so a single SDL_free releases it once the
        // strings are copied. Language "zh" and country "TW" give "zh-TW"; without a list, the
        // result is "en".
        SDL_Locale* locales = SDL_GetPreferredLocales();
        std::string code = locales && locales->language ? locales->language : "en";
        if (locales && locales->country) code += std::string("-") + locales->country;
        SDL_free(locales);
        return code;
    }
};

struct RealBattery : Battery {
    // Interval in milliseconds between two readings of the battery level. Reading it in every frame would be
    // slow.
    static constexpr Uint32 refreshInterval = 30'000;

    float Level() override {
        // Unsigned subtraction stays correct when the millisecond counter wraps around: a reading
        // taken at 4294967000 is outdated at 29704, because the difference is exactly 30000.
        const bool isOutdated = !wasRead || SDL_GetTicks() - lastReadTime >= refreshInterval;
        if (isOutdated) Refresh();
        return level;
    }
    void Refresh() {
        int percent = -1;  // stays negative if there is no battery
        SDL_GetPowerInfo(nullptr, &percent);
        level = percent < 0 ? 1.0f : std::min(percent, 100) / 100.0f;
        lastReadTime = SDL_GetTicks();
        wasRead = true;
    }

    float level = 1;
    Uint32 lastReadTime = 0;
    bool wasRead = false;
};

struct RealClipboard : Clipboard {
    void SetText(const std::string& text) override {
        if (SDL_SetClipboardText(text.c_str()) != 0)
            LogWarning(std::string("the text can't be copied: ") + SDL_GetError());
    }
    std::string Text() override {
        char* clipboardText = SDL_GetClipboardText();
        std::string text = clipboardText ? clipboardText : "";
        SDL_free(clipboardText);
        return text;
    }
};

struct RealDisplay : Display {
    void KeepAwake(bool isOn) override {
        if (isOn)
            SDL_DisableScreenSaver();
        else
            SDL_EnableScreenSaver();
    }
};

struct RealBrowser : Browser {
    void Open(const std::string& address) override {
        if (!IsAllowedInBrowser(address))
            LogError("this address may not be opened in the browser: " + address);
        else if (SDL_OpenURL(address.c_str()) != 0)  // safe, because SDL doesn't pass the address to a shell
            LogWarning(std::string("the address can't be opened: ") + SDL_GetError());
    }
};

struct RealApplication : Application {
    void Quit() override {
        // SDL copies the event into its queue, so a local variable is enough. The caller keeps
        // running until the queued event is handled.
        SDL_Event event{};
        event.type = SDL_QUIT;
        SDL_PushEvent(&event);
    }
};

struct RealMachine : Machine {
    std::string ModelName() override { return SDL_GetPlatform(); }
    std::int64_t UsedMemory() override {
        // The file starts with the total and the resident size, both in pages: 5000 resident pages
        // of 4096 bytes give 20480000. If it can't be read, the result is 0.
        std::int64_t pages = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> pages >> resident;
        return resident * sysconf(_SC_PAGESIZE);
    }
    std::int64_t HeapMemory() override { return static_cast<std::int64_t>(mallinfo2().uordblks); }
};

}  // namespace

Device& TheDevice() {
    static RealLanguage language;
    static RealBattery battery;
    static RealClipboard clipboard;
    static RealDisplay display;
    static RealBrowser browser;
    static RealApplication application;
    static RealMachine machine;
    // Built on the first call, after the services it points to. Assigning through the returned
    // reference swaps the services for all later callers.
    static Device device{
        .language = &language,
        .battery = &battery,
        .clipboard = &clipboard,
        .display = &display,
        .browser = &browser,
        .application = &application,
        .machine = &machine,
    };
    return device;
}

bool IsAllowedInBrowser(const std::string& address) {
    const std::size_t colon = address.find(':');
    if (colon == address.npos) return false;

    std::string scheme = address.substr(0, colon);
    for (char& c : scheme)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    const bool isAllowedScheme =
        scheme == "https" || scheme == "http" || scheme == "mailto" || scheme == "market";

    // The parameter is unsigned because bytes above 127, as in UTF-8 text, could otherwise be
    // negative and count as control characters.
    auto isSpaceOrControlCharacter = [](unsigned char c) { return c <= ' ' || c == 127; };
    return isAllowedScheme && std::none_of(address.begin(), address.end(), isSpaceOrControlCharacter);
}

}  // namespace engine
