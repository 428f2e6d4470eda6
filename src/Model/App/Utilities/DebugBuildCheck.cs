namespace Kelthorn.App;

public static class DebugBuildCheck
{
    public static bool IsDebugBuild =>
#if DEBUG
        true;
#else
        false;
#endif
}
