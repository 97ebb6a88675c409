// The app's Java side where there is none: plays ads that show nothing, keeps a clipboard, names the maker's store.
#pragma once

void startDesktopActivity();
