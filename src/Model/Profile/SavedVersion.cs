using Kelthorn.App;

namespace Kelthorn.Profile;

/// <summary>The few members of a <see cref="ProfileData"/> that every game can read, however much later versions have changed the rest.</summary>
public sealed class SavedVersion
{
    public int ProfileVersion { get; set; }

    public string LastAppVersion { get; set; } = "";

    /// <summary>This game is too old for it.</summary>
    public bool IsLater =>
        ProfileVersion > ProfileMigrator.CurrentVersion || (Version.TryParse(LastAppVersion, out var last) && last > Version.Parse(AppState.VersionNumber));
}
