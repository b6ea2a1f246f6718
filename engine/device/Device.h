#pragma once
#include <cstdint>
#include <string>

// Services of the device other than graphics, sound and input, each with its own small interface.
namespace engine {

struct SystemLanguage {
    virtual std::string Code() = 0;  // language code, with the country if known: "ja", "zh-TW", "en-GB"
};

struct Battery {
    virtual float Level() = 0;  // charge from 0 to 1; 1 if there is no battery. Can be called every frame
};

struct Clipboard {
    virtual void SetText(const std::string& text) = 0;
    virtual std::string Text() = 0;
};

struct Display {
    virtual void KeepAwake(bool isOn) = 0;  // if true, the screen doesn't turn off automatically
};

// Opens a web, e-mail or app store address (http, https, mailto, market) in another program. Rejects other
// schemes, because addresses come from servers and web pages.
struct Browser {
    virtual void Open(const std::string& address) = 0;
};

struct Application {
    virtual void Quit() = 0;  // quits the program at the end of the frame
};

struct Machine {
    virtual std::string ModelName() = 0;
    virtual std::int64_t UsedMemory() = 0;  // resident memory of the process, in bytes
    virtual std::int64_t HeapMemory() = 0;  // allocated heap memory, in bytes
};

// The services of the device and its operating system, accessed through TheDevice().
struct Device {
    SystemLanguage* language;
    Battery* battery;
    Clipboard* clipboard;
    Display* display;
    Browser* browser;
    Application* application;
    Machine* machine;
};

// Gives access to the device's services, as in TheDevice().clipboard->SetText(…). Tests replace them with a
// FakeDevice.
Device& TheDevice();

// Returns true for web, e-mail and app store addresses. Browser::Open refuses all others.
bool IsAllowedInBrowser(const std::string& address);

}  // namespace engine
