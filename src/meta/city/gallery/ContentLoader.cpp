/*
 * Works through a queue of loading operations: `Proc` takes the front one, starts it on the owner
 * and looks once per frame whether it has ended.
 */
#include "meta/city/gallery/ContentLoader.h"

namespace city {

ContentLoader::Operation ContentLoader::Enqueue(std::function<engine::Routine()> action) {
    return _operations.emplace_back(std::make_shared<ContentLoaderOperation>(std::move(action)));
}

void ContentLoader::Dequeue(const Operation& operation) {
    // A waiting operation is dropped before it can start. The running one has already left the
    // queue, so it is recognised by `_currentOperation`.
    std::erase(_operations, operation);
    if (operation && operation == _currentOperation) operation->Stop();
}

engine::Routine ContentLoader::Proc() {
    for (;; co_yield engine::NextFrame{}) {
        while (!_operations.empty()) {
            _currentOperation = std::move(_operations.front());
            _operations.pop_front();
            _currentOperation->Start(*_owner);
            while (!_currentOperation->IsComplete()) co_yield engine::NextFrame{};
            _currentOperation = nullptr;
        }
    }
}

}  // namespace city
