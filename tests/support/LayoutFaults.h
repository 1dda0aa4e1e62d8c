#pragma once

#include <string>
#include <vector>

/// What is wrong with the layout of the topmost screen, one line for each fault:
/// - a text that leaves its rectangle or breaks inside a word;
/// - a text or button that is closer than 16 units to the edge of the safe area;
/// - texts and buttons that overlap each other, and icons that overlap a text;
/// - a model of a covered screen that stands in front of the cover;
/// - a canvas that its camera doesn't see, because it is too near or too far.
///
/// Everything under a shade is left out, as are the pins of a map. Items of a scrolling list may leave the screen.
std::vector<std::string> FindLayoutFaults();
