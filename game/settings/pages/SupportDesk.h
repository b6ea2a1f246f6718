#pragma once
#include <string>

namespace game {

// What the game asks of the support desk's library, in this order.
class SupportDesk {
public:
    virtual ~SupportDesk() = default;
    virtual void Initialize(const std::string& address, const std::string& application,
                            const std::string& client) = 0;
    virtual void SetAnonymousIdentity(const std::string& name, const std::string& mail) = 0;
    virtual void ShowRequestCreation() = 0;
};

// This device's: the desk's own page in the browser, which gets "name" and "email" in its address. Tests may
// put another in its place.
SupportDesk*& TheSupportDesk();

// The whole contact request, from any screen: asks for name and mail address, then opens the desk's form. The
// deployment settings name the desk: "supportAddress", "supportApplication", "supportClient". Without an
// address it is the one that the server's texts name.
void OpenContactRequest();

}  // namespace game
