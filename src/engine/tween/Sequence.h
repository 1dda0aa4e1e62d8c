#pragma once

#include "engine/tween/Tween.h"

namespace engine {

class SequenceState;

/// A timeline of tweens, sequences, waits and calls. Its steps follow only the sequence's time scale, pause and end.
///
///     Sequence::New()
///         .Append(Tweens::Scale(lid, 1.2f, 0.2f))
///         .Join(Tweens::LocalPosition(lid, up, 0.2f))
///         .Wait(0.5f)
///         .Call(this, &Box::Close)
///         .SetId(this);
class Sequence : public TweenOptions<Sequence> {
public:
    Sequence() = default;
    static Sequence New();

    /// Adds a step at the end.
    Sequence& Append(const TweenHandle& step);
    /// Adds a step that starts together with the one appended last.
    Sequence& Join(const TweenHandle& step);
    Sequence& Insert(float time, const TweenHandle& step);
    Sequence& Wait(float seconds);

    /// Adds a call at the end; takes the same arguments as OnComplete.
    template <class... Code>
    Sequence& Call(Code&&... code) {
        return Append(Tweens::Wait(0).OnComplete(std::forward<Code>(code)...));
    }
    template <class... Code>
    Sequence& CallAt(float time, Code&&... code) {
        return Insert(time, Tweens::Wait(0).OnComplete(std::forward<Code>(code)...));
    }

private:
    explicit Sequence(std::shared_ptr<TweenState> state) : TweenOptions(std::move(state)) {}
    SequenceState* Steps() const;
};

}  // namespace engine
