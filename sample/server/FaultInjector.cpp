/*
 * Turns command words into a list of faults and hands each request the combined effect of those
 * that match its path. Add parses and checks a command before it locks the mutex, so a rejected
 * one leaves the list unchanged. Take also uses up countdowns and removes spent faults, so call it
 * just once per request.
 */
#include "sample/server/FaultInjector.h"

#include <charconv>
#include <span>

#include "game/net/RequestCatalogue.h"

namespace sample {
namespace {

template <class T>
bool ParseNumber(const std::string& text, T& number) {
    const char* textEnd = text.data() + text.size();
    const auto [parsedEnd, error] = std::from_chars(text.data(), textEnd, number);
    // The whole text must be a number: "5x" parses as 5 but stops before the end, so it is
    // rejected.
    return error == std::errc() && parsedEnd == textEnd;
}

// Reads the words at the end of a command, which determine the affected requests: none (all requests), "once"
// (the next one) or "once NUMBER". Returns false if there are any other words.
bool ReadFrequency(std::span<const std::string> words, FaultInjector::Fault& fault) {
    if (words.empty()) return true;
    if (words[0] != "once" || words.size() > 2) return false;

    int number = 1;
    const bool isValid = words.size() == 1 || (ParseNumber(words[1], number) && number > 0);
    if (!isValid) return false;
    fault.isOnce = true;
    // "once 3" gives 2 here: two matching requests pass, the third is hit.
    fault.requestsBefore = number - 1;
    return true;
}

void AddEffects(const FaultInjector::Fault& fault, FaultInjector::Fault& sum) {
    // The fault added last decides the code, whereas delays add up: 1 and 2 seconds make 3.
    if (fault.code) sum.code = fault.code;
    sum.isError |= fault.isError;
    sum.isDropped |= fault.isDropped;
    sum.isReplyLost |= fault.isReplyLost;
    sum.delay += fault.delay;
}

}  // namespace

// `words` must hold at least the command itself.
std::string FaultInjector::Add(const std::vector<std::string>& words) {
    const std::string& command = words[0];
    const bool hasValue = command == "answer" || command == "delay";
    const std::size_t requiredWords = hasValue ? 3 : 2;
    Fault fault;
    // The size check comes first because subspan must not start beyond the end.
    if (words.size() < requiredWords || !ReadFrequency(std::span(words).subspan(requiredWords), fault))
        return command + " needs a path" + (hasValue ? " and a value" : "") + ", and may end with \"once\"";

    fault.path = words[1];
    if (fault.path != "*" && !game::FindRequest(fault.path))
        return "there is no request \"" + fault.path + "\"";

    if (command == "answer") {
        int code = 0;
        if (!ParseNumber(words[2], code)) return "\"" + words[2] + "\" is not a result code";
        fault.code = static_cast<game::MessageResultCode>(code);
    } else if (command == "delay") {
        if (!ParseNumber(words[2], fault.delay) || fault.delay < 0)
            return "\"" + words[2] + "\" is not a number of seconds";
    }
    fault.isError = command == "fail";
    fault.isReplyLost = command == "lose";
    fault.isDropped = command == "drop";

    std::lock_guard lock(mutex);
    faults.push_back(fault);
    return "";
}

void FaultInjector::Clear() {
    std::lock_guard lock(mutex);
    faults.clear();
}

FaultInjector::Fault FaultInjector::Take(const std::string& path) {
    std::lock_guard lock(mutex);
    Fault sum;
    for (auto next = faults.begin(); next != faults.end();) {
        // Steps ahead before the erase below, which invalidates only the erased element's
        // iterator.
        const auto fault = next++;
        const bool isMatching = fault->path == path || fault->path == "*";
        if (!isMatching) continue;
        if (fault->requestsBefore > 0) {
            // Each fault counts down on its own, even when another one affects this request.
            --fault->requestsBefore;
            continue;
        }

        AddEffects(*fault, sum);
        if (fault->isOnce) faults.erase(fault);
    }
    return sum;
}

}  // namespace sample
