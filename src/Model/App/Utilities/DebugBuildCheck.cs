namespace Kelthorn.App;

public static class DebugBuildCheck
{
    /// <summary>Whether this build is for developers.</summary>
    public static bool IsDebugBuild =>
#if DEBUG
        true;
#else
        false;
#endif
}
