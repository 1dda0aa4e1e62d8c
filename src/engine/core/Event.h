#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Object.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

namespace engine {

/// Identifies a handler that was added as a plain function, for removing it.
class EventToken {
public:
    EventToken() = default;
    explicit operator bool() const { return _number != 0; }
    bool operator==(const EventToken&) const = default;

private:
    template <class, class...>
    friend class HandlerList;
    explicit EventToken(std::uint64_t number) : _number(number) {}
    std::uint64_t _number = 0;
};

std::uint64_t NextEventToken();

/// The handlers of an event, in the order added. A call iterates over a snapshot of the list, and skips handlers whose
/// owner is destroyed. Copies share one list.
template <class Answer, class... Args>
class HandlerList {
public:
    using Function = std::function<Answer(Args...)>;

    /// Calls a method of `owner` for as long as the owner exists.
    template <class Owner, class Method>
        requires std::is_member_function_pointer_v<Method>
    void Add(Owner* owner, Method method) {
        if constexpr (std::is_base_of_v<Object, Owner>) {
            auto call = [owner, method](Args... args) -> Answer { return std::invoke(method, *owner, args...); };
            Put({KeyOf(owner, method), {}, owner, true, std::move(call)});
        } else {
            Put({KeyOf(owner, method), {}, nullptr, false, [owner, method](Args... args) -> Answer {
                     return std::invoke(method, *owner, args...);
                 }});
        }
    }
    /// Calls a function for as long as `owner` exists.
    EventToken Add(const Object* owner, Function function) {
        EventToken token(NextEventToken());
        Put({{}, token, owner, owner != nullptr, std::move(function)});
        return token;
    }
    /// Calls a function that outlives every scene: a reward that must arrive after its button is gone.
    EventToken Add(Function function) { return Add(nullptr, std::move(function)); }

    /// Removing what was never added does nothing, so "remove, then add" leaves exactly one.
    template <class Owner, class Method>
        requires std::is_member_function_pointer_v<Method>
    void Remove(Owner* owner, Method method) {
        RemoveFirst([key = KeyOf(owner, method)](const Handler& handler) { return handler.key == key; });
    }
    void Remove(EventToken token) {
        if (token) RemoveFirst([token](const Handler& handler) { return handler.token == token; });
    }
    void Clear() { *_list = std::make_shared<const Handlers>(); }
    bool IsEmpty() const { return (*_list)->empty(); }

    /// Moves all handlers of another list here, behind those that are here already.
    void TakeFrom(HandlerList& other) {
        Handlers all = **_list;
        all.insert(all.end(), (*other._list)->begin(), (*other._list)->end());
        *_list = std::make_shared<const Handlers>(std::move(all));
        other.Clear();
    }

protected:
    HandlerList() = default;
    HandlerList(const HandlerList&) = default;
    HandlerList& operator=(const HandlerList&) = default;

    template <class Each>
    void ForEach(Each&& each) const {
        auto now = *_list;  // a handler may change the list, or destroy its owner
        for (const Handler& handler : *now)
            if (!handler.isOwned || handler.owner) each(handler.call);
    }

private:
    struct Key {
        const void* owner = nullptr;
        std::array<unsigned char, 16> method{};
        bool operator==(const Key&) const = default;
    };
    struct Handler {
        Key key;
        EventToken token;
        Ref<const Object> owner;
        bool isOwned;
        Function call;
    };
    using Handlers = std::vector<Handler>;

    template <class Owner, class Method>
    static Key KeyOf(Owner* owner, Method method) {
        static_assert(sizeof(method) <= sizeof(Key::method));
        Key key{owner, {}};
        std::memcpy(key.method.data(), &method, sizeof(method));
        return key;
    }
    void Put(Handler handler) {
        Handlers all = **_list;
        std::erase_if(all, [](const Handler& old) { return old.isOwned && !old.owner; });
        all.push_back(std::move(handler));
        *_list = std::make_shared<const Handlers>(std::move(all));
    }
    template <class Test>
    void RemoveFirst(Test test) {
        auto found = std::find_if((*_list)->begin(), (*_list)->end(), test);
        if (found == (*_list)->end()) return;
        Handlers all = **_list;
        all.erase(all.begin() + (found - (*_list)->begin()));
        *_list = std::make_shared<const Handlers>(std::move(all));
    }

    std::shared_ptr<std::shared_ptr<const Handlers>> _list =
        std::make_shared<std::shared_ptr<const Handlers>>(std::make_shared<const Handlers>());
};

/// A multicast event. Handlers run synchronously; an exception from one is logged, and the next one runs.
///
///     engine::Event<Drawer*> StateChanged;
///     drawer->StateChanged.Add(this, &Shelf::OnDrawerMoved);
///     StateChanged(this);
template <class... Args>
class Event : public HandlerList<void, Args...> {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    void operator()(Args... args) const {
        this->ForEach([&](const auto& call) { Guarded("event handler", [&] { call(args...); }); });
    }

    /// A function that raises the same handlers, and stays valid after the event's owner is destroyed.
    std::function<void(Args...)> Share() const {
        return [shared = std::shared_ptr<const Event>(new Event(*this, SharedList{}))](Args... args) {
            (*shared)(args...);
        };
    }

private:
    struct SharedList {};
    Event(const Event& other, SharedList) : HandlerList<void, Args...>(other) {}
};

/// An event whose handlers each return a value.
template <class Answer, class... Args>
class Question : public HandlerList<Answer, Args...> {
public:
    Question() = default;
    Question(const Question&) = delete;
    Question& operator=(const Question&) = delete;

    std::vector<Answer> Collect(Args... args) const {
        std::vector<Answer> answers;
        this->ForEach([&](const auto& call) { Guarded("event handler", [&] { answers.push_back(call(args...)); }); });
        return answers;
    }
};

}  // namespace engine
