using Magpie.Home;

namespace Magpie.Services;

/// Not built yet: the developers' buttons on the home page.
public static class HomeGodModePanel
{
    public static Node? Create(HomeTabUI homeTab) => null;
}
