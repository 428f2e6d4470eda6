namespace Kelthorn.Services;

/// <summary>Knows which versions of the game there are.</summary>
public interface IUpdateService
{
    /// <returns>Null if it has none to tell of. It may end on another thread, or fail.</returns>
    Task<AppRelease?> RequestRelease();
}

/// <param name="Newest">The newest version.</param>
/// <param name="OldestPlayable">Whoever has an older one has to update first.</param>
/// <param name="Page">Where the player finds the newest one; an https address.</param>
public sealed record AppRelease(Version Newest, Version OldestPlayable, Uri Page);
