using Kelthorn.Customization;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Owns the one profile that is played with, and all operations on it that no part of the profile has itself. Nothing here refuses: amounts and ratings
/// stop at 0, so whoever spends asks first whether there is enough. Changes that are announced here are saved soon after.
/// </summary>
public static partial class ProfileManager
{
    private static ProfileData? profile;
    private static bool isGathering, hasGathered;

    /// <summary>The player is past the last step that matters; flags can wait.</summary>
    public static event Action? TutorialCompleted;

    public static event Action? ResourcesOrLevelsChanged;
    public static event Action? ChestsAndGiftsChanged;

    /// <summary>The player may fight in an arena; told also of one that was open already.</summary>
    public static event Action<int>? ArenaOpened;

    public static event Action? CustomizationChanged;
    public static event Action<SkinObject>? NewSkinAdded;
    public static event Action<ResourceType>? ResourceChanged;

    /// <summary>The profile is about to be replaced by a new player's.</summary>
    public static event Action? ProfileReset;

    /// <summary>Something was changed that no other event tells of. Says whether it is worth a copy in the cloud.</summary>
    public static event Action<bool>? SaveWanted;

    /// <summary>A new player's until the saved one is there.</summary>
    public static ProfileData Profile => profile ??= NewProfile();

    /// <summary>Sent along with complaints, searches and letters.</summary>
    public static string GetPlayerId() =>
        string.IsNullOrEmpty(Profile.PlayerId) ? $"{Engine.Platform.DeviceModel}||{Profile.PlayerName}" : Profile.PlayerId;

    /// <summary>Play with what was loaded. If it can't be brought up to this version, the former profile stays and the error goes on.</summary>
    public static void SetProfile(ProfileData loaded)
    {
        if (loaded.IsInited) ProfileMigrator.Migrate(loaded);
        profile = loaded;
        if (!loaded.IsInited) FillDefaultProfile(loaded);
    }

    /// <summary>Makes a fresh record a new player's profile.</summary>
    public static void FillDefaultProfile(ProfileData p)
    {
        p.SetDefaultData();
        if (p == profile) RepeatDataStorage.ResetAll();
    }

    /// <summary>For every record that was read.</summary>
    public static void NormalizeAndMigrate(ProfileData p)
    {
        p.NormalizeData();
        ProfileMigrator.Migrate(p);
    }

    public static void CreateEmptyProfile()
    {
        profile = new();
        profile.NormalizeData();
    }

    /// <summary>Begins the game as a new player.</summary>
    public static void ResetProfile()
    {
        ProfileReset.Raise();
        CreateEmptyProfile();
        FillDefaultProfile(Profile);
    }

    /// <summary>Goes on with the copy from the cloud. Call <c>SaveDataTransfer.ApplyCloudProfile</c>: menus and battles have to begin anew with it.</summary>
    public static void ApplyCloudProfile(ProfileData cloud) => profile = cloud;

    /// <summary>Something was stuck on the player's flag, or has moved there.</summary>
    public static void SetFlag(IEnumerable<StickerPositionData> layout)
    {
        Profile.SetFlag(layout);
        AskForSave(withCloud: true);
    }

    public static void NotifyCustomizationChanged()
    {
        if (isGathering) hasGathered = true;
        else CustomizationChanged.Raise();
    }

    /// <summary>Changes many items and tells of it once, when all is done.</summary>
    public static void ChangeItems(Action change)
    {
        (isGathering, hasGathered) = (true, false);
        try { change(); }
        finally { isGathering = false; }
        if (hasGathered) CustomizationChanged.Raise();
    }

    public static void NotifyNewSkin(CustomizeItemType kind, int id) => NewSkinAdded.Raise(new(kind, id));

    public static void NotifyChestsChanged() => ChestsAndGiftsChanged.Raise();

    internal static void AskForSave(bool withCloud) => SaveWanted.Raise(withCloud);

    private static ProfileData NewProfile()
    {
        var fresh = new ProfileData();
        FillDefaultProfile(fresh);
        return fresh;
    }
}
