using Kelthorn.Engine;

namespace Kelthorn.App;

public static class BuildInfo
{
    /// <summary>The commit that the program was built from; so far no build carries one.</summary>
    public static bool TryGetCommitHash(out string hash)
    {
        Log.Warn("Commit hash is not available");
        hash = "";
        return false;
    }
}
