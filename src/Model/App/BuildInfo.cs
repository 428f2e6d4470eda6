using Morvek.Common;

namespace Kelthorn.App;

public static class BuildInfo
{
    private const int ShortHashLength = 8;

    /// <summary>
    /// Gets the short hash of the commit that the game was built from. Returns false if the build has none, because only releases contain
    /// it.
    /// </summary>
    public static bool TryGetCommitHash(out string hash)
    {
        hash = AppState.FullVersion.Split('+') is [_, { Length: >= ShortHashLength } commit] ? commit[..ShortHashLength] : "";
        if (hash == "") GameLogger.LogWarning("Commit hash is not available", LogChannel.Debug);
        return hash != "";
    }
}
