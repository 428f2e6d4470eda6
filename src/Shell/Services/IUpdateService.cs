namespace Kelthorn.Services;

/// <summary>Source of information about new versions of the game.</summary>
public interface IUpdateService
{
    /// <summary>
    /// Requests information about the latest release. The result is null if there is none. The task can fail, or complete on another
    /// thread.
    /// </summary>
    Task<AppRelease?> RequestRelease();
}

/// <summary>The latest release of the game.</summary>
/// <param name="Newest">Version number of the release.</param>
/// <param name="OldestPlayable">The oldest version that can still be played. Players with an older one must update.</param>
/// <param name="Page">HTTPS address of the release's download page.</param>
public sealed record AppRelease(Version Newest, Version OldestPlayable, Uri Page);
