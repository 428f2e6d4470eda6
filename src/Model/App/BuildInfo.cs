using Morvek.Common;

namespace Kelthorn.App;

public static class BuildInfo
{
    /// <summary>The commit that the program was built from; so far no build carries one.</summary>
    public static bool TryGetCommitHash(out string hash)
    {
        GameLogger.LogWarning("Commit hash is not available", LogChannel.Debug);
        hash = "";
        return false;
    }
}
