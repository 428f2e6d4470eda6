using Kelthorn.App;

namespace Kelthorn.Profile;

/// <summary>The few members of a <see cref="ProfileData"/> that every game can read, however much later versions have changed the rest.</summary>
public sealed class SavedVersion
{
    public int ProfileVersion { get; set; }

    public string LastAppVersion { get; set; } = "";

    public static SavedVersion Of(ProfileData profile) => new() { ProfileVersion = profile.ProfileVersion, LastAppVersion = profile.LastAppVersion };

    /// <summary>This game is too old for it, though it may understand all that it finds: what it doesn't know would be gone with its next save.</summary>
    public bool IsLater =>
        ProfileVersion > ProfileMigrator.CurrentVersion || (Version.TryParse(LastAppVersion, out var last) && last > Version.Parse(AppState.VersionNumber));
}
