#include "sample/server/FaultInjector.h"

#include <charconv>

#include "game/net/RequestCatalogue.h"

namespace sample {
namespace {

template <class T>
bool Parse(const std::string& text, T& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

}  // namespace

std::string FaultInjector::Add(const std::vector<std::string>& words) {
    const std::string& command = words[0];
    bool hasValue = command == "answer" || command == "delay";
    std::size_t needed = hasValue ? 3 : 2;
    Fault fault;
    const bool isCounted =
        words.size() == needed + 2 && Parse(words.back(), fault.requestsBefore) && fault.requestsBefore-- > 0;
    fault.isOnce = words.size() > needed && words[needed] == "once";
    if (words.size() != needed + fault.isOnce + isCounted)
        return command + " needs a path" + (hasValue ? " and a value" : "") + ", and may end with \"once\"";
    fault.path = words[1];
    if (fault.path != "*" && !game::FindRequest(fault.path))
        return "there is no request \"" + fault.path + "\"";
    if (command == "answer") {
        int code = 0;
        if (!Parse(words[2], code)) return "\"" + words[2] + "\" is not a result code";
        fault.code = static_cast<game::MessageResultCode>(code);
    } else if (command == "delay") {
        if (!Parse(words[2], fault.delay) || fault.delay < 0)
            return "\"" + words[2] + "\" is not a number of seconds";
    } else {
        (command == "fail" ? fault.isError : command == "lose" ? fault.isReplyLost : fault.isDropped) = true;
    }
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
    Fault all;
    for (auto fault = faults.begin(); fault != faults.end();) {
        const bool isMatching = fault->path == path || fault->path == "*";
        if (!isMatching || fault->requestsBefore > 0) {
            if (isMatching) --fault->requestsBefore;
            ++fault;
            continue;
        }
        if (fault->code) all.code = fault->code;
        all.isError |= fault->isError;
        all.isDropped |= fault->isDropped;
        all.isReplyLost |= fault->isReplyLost;
        all.delay += fault->delay;
        fault = fault->isOnce ? faults.erase(fault) : std::next(fault);
    }
    return all;
}

}  // namespace sample
