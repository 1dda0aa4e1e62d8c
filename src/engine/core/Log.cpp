/*
 * Prints each log entry to stderr at once, on the thread that logs it, and hands it to the
 * handlers of `Message` on the main thread. `Write` is the common path: it prints, queues the
 * entry, and then calls `Deliver` or posts it to the main thread. Only the queue is shared between
 * threads and needs the lock.
 */
#include "engine/core/Log.h"

#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/core/StaticState.h"
#include "engine/tasks/MainThread.h"

#include <array>
#include <cstdio>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

Event<std::string_view, std::string_view, LogLevel> Log::Message;

namespace {

struct Entry {
    LogLevel level;
    std::string text;
    std::string stack;
    bool isEcho = false;  ///< a handler of Message logged it
};

// Indexed by the value of `LogLevel`, so the order must match that enum.
constexpr std::string_view LevelNames[] = {"error", "assert", "warning", "info", "exception"};
// Taken during static initialisation, which has to run on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();

std::mutex lock;
std::vector<Entry> undelivered;
bool isDelivering = false;
bool isDeliveringEcho = false;
StaticState<std::array<bool, std::size(LevelNames)>> withoutStack;
const bool clearsHandlers = (OnStaticReset([] { Log::Message.Clear(); }), true);

/// Only the first line of an entry starts at the margin, so that a script can tell entries apart.
void Print(const Entry& entry) {
    std::string all(LevelNames[static_cast<int>(entry.level)]);
    all += ": ";
    bool needsPlace = entry.level != LogLevel::Info && entry.level != LogLevel::Warning && !entry.stack.empty();
    for (char c : needsPlace ? entry.text + "\nat " + entry.stack : entry.text) {
        all += c;
        if (c == '\n') all += "  ";
    }
    all += '\n';
    // A single write keeps the entry in one piece when several threads log together.
    std::fwrite(all.data(), 1, all.size(), stderr);
}

// The lock is released before the handlers run, because a handler that logs takes it again in
// `Write`.
bool TakeFirst(Entry& entry) {
    std::lock_guard guard(lock);
    if (undelivered.empty()) return false;
    entry = std::move(undelivered.front());
    undelivered.erase(undelivered.begin());
    return true;
}

void Deliver() {
    // A handler that logs gets here again; its entry waits for the loop below, so entries arrive
    // in order.
    if (isDelivering) return;
    isDelivering = true;
    for (Entry entry; TakeFirst(entry);) {
        isDeliveringEcho = entry.isEcho;
        Log::Message(entry.text, entry.stack, entry.level);
    }
    isDelivering = isDeliveringEcho = false;
}

void Write(LogLevel level, std::string text, std::string stack, const Object* context) {
    if (context) text += " [" + context->Name() + "]";
    // Clearing it here drops the place from both the printed text and what handlers receive.
    if (!Log::HasStackText(level)) stack.clear();
    Entry entry{level, std::move(text), std::move(stack)};
    Print(entry);

    bool isOnMainThread = std::this_thread::get_id() == mainThread;
    // Other threads skip this, since the two delivery flags belong to the main thread. If a
    // handler logs B while A is delivered, B is queued as an echo; what it logs during B is only
    // printed.
    if (isOnMainThread) {
        if (isDeliveringEcho) return;  // a handler that logs at every entry would recurse for ever
        entry.isEcho = isDelivering;
    }
    {
        std::lock_guard guard(lock);
        undelivered.push_back(std::move(entry));
    }
    if (isOnMainThread)
        Deliver();
    else
        MainThread::Post(Deliver);
}

void WriteException(std::string_view where, const std::exception_ptr& error, const Object* context, Log::Place place) {
    std::string text(where), stack;
    if (!text.empty()) text += ": ";
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        text += known.TypeName() + ": " + known.Message();
        // An engine error knows where it was thrown, so that place comes first and the place of
        // the report second. Other exceptions have just the latter.
        stack = DescribePlace(known.ThrownAt()) + '\n';
    } catch (...) {
        text += Describe(error);
    }
    Write(LogLevel::Exception, std::move(text), stack + DescribePlace(place), context);
}

}  // namespace

void Log::Info(std::string_view text, const Object* context, Place place) {
    Write(LogLevel::Info, std::string(text), DescribePlace(place), context);
}
void Log::Warning(std::string_view text, const Object* context, Place place) {
    Write(LogLevel::Warning, std::string(text), DescribePlace(place), context);
}
void Log::Error(std::string_view text, const Object* context, Place place) {
    Write(LogLevel::Error, std::string(text), DescribePlace(place), context);
}
void Log::Assert(std::string_view text, const Object* context, Place place) {
    Write(LogLevel::Assert, std::string(text), DescribePlace(place), context);
}
void Log::Exception(const std::exception_ptr& error, const Object* context, Place place) {
    WriteException("", error, context, place);
}

bool Log::HasStackText(LogLevel level) { return !(*withoutStack)[static_cast<std::size_t>(level)]; }
void Log::SetStackText(LogLevel level, bool wanted) { (*withoutStack)[static_cast<std::size_t>(level)] = !wanted; }

// Call it inside a catch block, as `Guarded` does; elsewhere there is no current exception to
// describe.
void ReportException(std::string_view where, Log::Place place) {
    WriteException(where, std::current_exception(), nullptr, place);
}

}  // namespace engine
