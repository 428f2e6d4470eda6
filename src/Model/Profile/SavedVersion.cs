using Kelthorn.App;

namespace Kelthorn.Profile;

/// <summary>
/// Version information of a saved <see cref="ProfileData"/>. Every version of the game can read it, even if it can't read the rest of the
/// profile.
/// </summary>
public sealed class SavedVersion
{
    public int ProfileVersion { get; set; }

    public string LastAppVersion { get; set; } = "";

    public static SavedVersion Of(ProfileData profile) => new() { ProfileVersion = profile.ProfileVersion, LastAppVersion = profile.LastAppVersion };

    /// <summary>
    /// Whether the profile comes from a later version of the game. Even if it can be read, this version must not load it: the next save
    /// would drop everything that this version doesn't know.
    /// </summary>
    public bool IsLater =>
        ProfileVersion > ProfileMigrator.CurrentVersion || (Version.TryParse(LastAppVersion, out var last) && last > Version.Parse(AppState.VersionNumber));
}
