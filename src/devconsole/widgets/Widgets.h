#pragma once

// Every widget, for code that builds windows. The adders are members of IConsoleContainerWidget.

#include "devconsole/widgets/ConsoleButton.h"
#include "devconsole/widgets/ConsoleSpace.h"
#include "devconsole/widgets/ConsoleText.h"
#include "devconsole/widgets/ConsoleToggle.h"
#include "devconsole/widgets/Splitter.h"
#include "devconsole/widgets/containers/ConsoleColumnsLayout.h"
#include "devconsole/widgets/containers/ConsolePropertyLayout.h"
#include "devconsole/widgets/containers/ConsoleWindow.h"
#include "devconsole/widgets/containers/CustomConsoleWindow.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"
#include "devconsole/widgets/values/Dropdowns.h"
#include "devconsole/widgets/values/InputFields.h"
#include "devconsole/widgets/values/Sliders.h"
#include "devconsole/widgets/values/VectorInputFields.h"
