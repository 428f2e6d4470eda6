using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Updates profiles from older versions of the game to the current format, one version at a time. Each completed step is recorded in the
/// profile, so after a failure only the remaining steps are repeated.
/// </summary>
public static class ProfileMigrator
{
    /// <summary>Version of the current profile format.</summary>
    public const int CurrentVersion = 3;

    /// <summary>Updates a profile to the format of <see cref="CurrentVersion"/>.</summary>
    /// <exception cref="InvalidOperationException">The profile comes from a newer version of the game.</exception>
    public static void Migrate(ProfileData profile)
    {
        int version = profile.ProfileVersion;
        if (version > CurrentVersion)
            throw new InvalidOperationException($"Cannot migrate {version}->{CurrentVersion}");

        Report($"STARTING VERSION MIGRATION: {version}->{CurrentVersion}");
        for (int from = Math.Max(0, version); from < CurrentVersion; from++)
        {
            ApplyMigration(profile, from);
            profile.ProfileVersion = from + 1;
        }
        Report($"FINISHED VERSION MIGRATION. VERSION IS NOW CURRENT: {CurrentVersion}");

        if (version == CurrentVersion) return;
        Report("Started saving new profile after successful migrations...");
        ProfileManager.AskForSave(withCloud: false);
        Report("Finished saving new profile. Success.");
    }

    /// <summary>Updates a profile from the given format version to the next one.</summary>
    public static void ApplyMigration(ProfileData profile, int fromVersion)
    {
        Report($"Started applying migration. {fromVersion} -> {fromVersion + 1}");
        try
        {
            if (fromVersion == 0) MigrateFrom_0_to_1(profile);
            if (fromVersion == 1) MigrateFrom_1_to_2(profile);
            if (fromVersion == 2) MigrateFrom_2_to_3(profile);
        }
        catch (Exception error)
        {
            GameLogger.LogError("Finished applying migration. Failure.", LogChannel.Migration);
            Log.Exception(error, nameof(ProfileMigrator));
            GameLogger.LogError("ABORTED VERSION MIGRATION. VERSION MIGRATION FAILED!", LogChannel.Migration);
            throw;
        }
    }

    private static void MigrateFrom_0_to_1(ProfileData profile)
    {
        CustomizationProfile.MigrateFrom_0_to_1(profile);
        SpendingProfile.MigrateFrom_0_to_1(profile);
        RepeatDataStorage.MigrateFrom_0_to_1();
        ShopData.MigrateFrom_0_to_1(profile);
        if (profile.CurrentTutorStep <= 1 && !profile.IsTutorCompleted)
            ProfileManager.ResetQuiverSlots(ArrowheadType.Laser, profile);
        Report("Finished applying migration. Success.");
    }

    private static void MigrateFrom_1_to_2(ProfileData profile)
    {
        ChestProfile.MigrateFrom_1_to_2(profile);
        CustomizationProfile.MigrateFrom_1_to_2(profile);
        SpendingProfile.MigrateFrom_1_to_2(profile);
        ShopData.MigrateFrom_1_to_2(profile);
    }

    /// <summary>
    /// Removes the acid arrow from the profile. In older versions, this was a different arrow, so nobody owns the current one yet.
    /// </summary>
    private static void MigrateFrom_2_to_3(ProfileData profile) => profile.ArrowLevels.Remove(ArrowheadType.Acid);

    private static void Report(string message) => GameLogger.Log(message, LogChannel.Migration);
}
