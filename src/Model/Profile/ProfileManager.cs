using Kelthorn.Customization;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Holds the current profile and provides most operations on it. Amounts and ratings never fall below 0, so check first whether the player
/// can afford something. The profile is saved after <see cref="ResourcesOrLevelsChanged"/>, <see cref="ChestsAndGiftsChanged"/> and
/// <see cref="CustomizationChanged"/>.
/// </summary>
public static partial class ProfileManager
{
    private static ProfileData? profile;

    /// <summary>Whether <see cref="ChangeItems"/> is running, which delays <see cref="CustomizationChanged"/>.</summary>
    private static bool isChangingItems;

    /// <summary>Whether a customisation item has changed since <see cref="ChangeItems"/> was called.</summary>
    private static bool hasItemChanged;

    /// <summary>Raised when <see cref="IsTutorialCompleted"/> becomes true.</summary>
    public static event Action? TutorialCompleted;

    public static event Action? ResourcesOrLevelsChanged;
    public static event Action? ChestsAndGiftsChanged;

    /// <summary>Raised with the arena number whenever <see cref="OpenArena"/> is called, even if the arena was already unlocked.</summary>
    public static event Action<int>? ArenaOpened;

    public static event Action? CustomizationChanged;
    public static event Action<SkinObject>? NewSkinAdded;
    public static event Action<ResourceType>? ResourceChanged;

    /// <summary>Raised just before the current profile is replaced with a new player's profile.</summary>
    public static event Action? ProfileReset;

    /// <summary>
    /// Raised to request a save after a change that no other event reports. The argument says whether to update the cloud copy as well.
    /// </summary>
    public static event Action<bool>? SaveRequested;

    /// <summary>The current profile. Until the saved profile has been loaded, this is a new player's profile.</summary>
    public static ProfileData Profile => profile ??= NewProfile();

    /// <summary>
    /// Returns the player's ID for analytics and support requests. This is the ID of the cloud account, or the device model and the
    /// player's name if there is no account.
    /// </summary>
    public static string GetPlayerId() =>
        string.IsNullOrEmpty(Profile.PlayerId) ? $"{Engine.Platform.DeviceModel}||{Profile.PlayerName}" : Profile.PlayerId;

    /// <summary>
    /// Makes a loaded profile the current one. An empty profile is initialised with the defaults for a new player. If the loaded profile
    /// can't be migrated, the previous profile stays current and an exception is thrown.
    /// </summary>
    public static void SetProfile(ProfileData loaded)
    {
        if (loaded.IsInited) ProfileMigrator.Migrate(loaded);
        profile = loaded;
        if (!loaded.IsInited) FillDefaultProfile(loaded);
    }

    /// <summary>Initialises a newly created profile with the defaults for a new player.</summary>
    public static void FillDefaultProfile(ProfileData p)
    {
        p.SetDefaultData();
        if (p == profile) RepeatDataStorage.ResetAll();
    }

    /// <summary>Repairs a loaded profile and updates it to the current format.</summary>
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

    /// <summary>Replaces the current profile with a new player's profile.</summary>
    public static void ResetProfile()
    {
        ProfileReset.Raise();
        CreateEmptyProfile();
        FillDefaultProfile(Profile);
    }

    /// <summary>
    /// Makes the cloud copy the current profile. Don't call this directly: <c>SaveDataTransfer.ApplyCloudProfile</c> also restarts the
    /// menus and battles.
    /// </summary>
    public static void ApplyCloudProfile(ProfileData cloud) => profile = cloud;

    /// <summary>Sets the stickers on the player's flag, and saves the profile.</summary>
    public static void SetFlag(IEnumerable<StickerPositionData> layout)
    {
        Profile.SetFlag(layout);
        AskForSave(withCloud: true);
    }

    public static void NotifyCustomizationChanged()
    {
        if (isChangingItems) hasItemChanged = true;
        else CustomizationChanged.Raise();
    }

    /// <summary>
    /// Runs an action that changes several customisation items. Raises <see cref="CustomizationChanged"/> at most once, at the end.
    /// </summary>
    public static void ChangeItems(Action change)
    {
        isChangingItems = true;
        hasItemChanged = false;
        try { change(); }
        finally { isChangingItems = false; }
        if (hasItemChanged) CustomizationChanged.Raise();
    }

    public static void NotifyNewSkin(CustomizeItemType kind, int id) => NewSkinAdded.Raise(new(kind, id));

    public static void NotifyChestsChanged() => ChestsAndGiftsChanged.Raise();

    /// <summary>Requests a save of the current profile, for code that can't access <c>SaveProvider</c>.</summary>
    internal static void AskForSave(bool withCloud) => SaveRequested.Raise(withCloud);

    private static ProfileData NewProfile()
    {
        var fresh = new ProfileData();
        FillDefaultProfile(fresh);
        return fresh;
    }
}
