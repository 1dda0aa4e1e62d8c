#include "game/economy/gifts/GiftsScreen.h"

#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"

namespace game {

bool GiftsScreen::IsAvailable() { return ItemsLibrary::Instance().GetNotCollectedStuffCount() > 2; }

void GiftsScreen::OnLoaded() {
    _closeButton->Clicked.Add(this, &GiftsScreen::Close);
    UIScreen::OnLoaded();
}

void GiftsScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Hold();
    Close();
}

REGISTER_TYPE(GiftsScreen)

}  // namespace game
