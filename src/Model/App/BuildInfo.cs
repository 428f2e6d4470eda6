using Morvek.Common;

namespace Kelthorn.App;

public static class BuildInfo
{
    private const int Letters = 8;

    /// <summary>The beginning of the commit that the program was built from. Only releases carry it.</summary>
    public static bool TryGetCommitHash(out string hash)
    {
        hash = AppState.FullVersion.Split('+') is [_, { Length: >= Letters } commit] ? commit[..Letters] : "";
        if (hash == "") GameLogger.LogWarning("Commit hash is not available", LogChannel.Debug);
        return hash != "";
    }
}
