/*
 * Lets a test stand in for the whole device with one object that implements all the services. The
 * constructor saves the current service pointers and redirects them to this object; the destructor
 * puts them back. In between, code that calls through TheDevice() reads and writes the public
 * fields here.
 */
#pragma once
#include <vector>

#include "engine/device/Device.h"

namespace engine {

// Replaces the device's services for as long as this object exists. Tests set the values that the services
// return, and check which calls were made.
class FakeDevice : SystemLanguage, Battery, Clipboard, Display, Browser, Application, Machine {
public:
    std::string languageCode = "en";
    float batteryLevel = 1;
    std::string modelName = "Test Device";
    std::int64_t usedMemory = 0;

    std::string copiedText;
    bool isKeptAwake = false;
    std::vector<std::string> openedAddresses;
    bool hasQuit = false;

    // The pointers must be saved before the body overwrites them. A second fake would save
    // pointers to the first, so nested fakes must be destroyed in reverse order.
    FakeDevice() : realDevice(TheDevice()) {
        TheDevice() = {
            .language = this,
            .battery = this,
            .clipboard = this,
            .display = this,
            .browser = this,
            .application = this,
            .machine = this,
        };
    }
    ~FakeDevice() { TheDevice() = realDevice; }
    // A copy would restore the pointers a second time, while the device still pointed to the
    // original.
    FakeDevice(const FakeDevice&) = delete;
    FakeDevice& operator=(const FakeDevice&) = delete;

private:
    std::string Code() override { return languageCode; }
    float Level() override { return batteryLevel; }
    void SetText(const std::string& text) override { copiedText = text; }
    std::string Text() override { return copiedText; }
    void KeepAwake(bool isOn) override { isKeptAwake = isOn; }
    // Applies the same check as the real browser, so a refused address leaves no entry.
    void Open(const std::string& address) override {
        if (IsAllowedInBrowser(address)) openedAddresses.push_back(address);
    }
    void Quit() override { hasQuit = true; }
    std::string ModelName() override { return modelName; }
    std::int64_t UsedMemory() override { return usedMemory; }
    std::int64_t HeapMemory() override { return usedMemory; }

    Device realDevice;
};

}  // namespace engine
