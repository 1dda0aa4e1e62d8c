/*
 * Builds the languages once, on the first call, and returns a view of that static array. English()
 * takes the first entry, so en-US must stay in front.
 */
#include "ui/localization/GameLanguages.h"

#include <array>

namespace ui {

std::span<const GameLanguage> GameLanguages() {
    auto language = [](const char* culture, const char* publisherName) {
        // Each name must be known to Culture::Find, as its result is dereferenced at once.
        return GameLanguage{*engine::Culture::Find(culture), publisherName};
    };
    static const std::array languages{
        language("en-US", "English"),    language("ru-RU", "Russian"),  language("de-DE", "German"),
        language("fr-FR", "French"),     language("es-ES", "Spanish"),  language("it-IT", "Italian"),
        language("pt-PT", "Portuguese"), language("ja-JP", "Japanese"), language("zh-CN", "Chinese"),
        language("ko-KR", "Korean"),     language("hi", "Hindi"),       language("ar", "Arabic"),
    };
    return languages;
}

}  // namespace ui
