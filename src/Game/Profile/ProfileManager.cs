using Kelthorn.Customization;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;

namespace Kelthorn.Profile;

/// <summary>Owns the one profile that is played with.</summary>
public static class ProfileManager
{
    public static event Action? TutorialCompleted;
    public static event Action? ResourcesOrLevelsChanged;
    public static event Action? ChestsAndGiftsChanged;
    public static event Action<int>? ArenaOpened;
    public static event Action? CustomizationChanged;
    public static event Action<SkinObject>? NewSkinAdded;
    public static event Action<ResourceType>? ResourceChanged;

    public static ProfileData Profile { get; private set; } = new() { Lang = Localization.GetLanguageByRegion() };

    /// <summary>Or he is past the last step that matters.</summary>
    public static bool IsTutorialCompleted => Profile.CurrentTutorStep > 9 || Profile.IsTutorCompleted;

    public static void SetTutorialStep(int step) => Profile.CurrentTutorStep = step;

    public static void AdvanceTutorialStep() => Profile.CurrentTutorStep++;

    public static void CompleteTutorial()
    {
        Profile.IsTutorCompleted = true;
        TutorialCompleted?.Invoke();
    }

    /// <summary>0 for what the player never had.</summary>
    public static int GetResource(ResourceType type) => Profile.ResourcesValue.GetValueOrDefault(type);

    public static void SetResource(ResourceType type, int value, ResourceGainSource source) => StoreResource(type, value);

    /// <summary>Never ends below 0.</summary>
    public static void AddResource(ResourceType type, int amount, ResourceGainSource source) => StoreResource(type, Math.Max(0, GetResource(type) + amount));

    /// <summary>Adds the arena where it is missing; who listens hears of it in any case.</summary>
    public static void OpenArena(int arena)
    {
        if (!Profile.OpenedArenas.Contains(arena)) Profile.OpenedArenas.Add(arena);
        ArenaOpened?.Invoke(arena);
    }

    public static void PushHint(int hint, int[] previous) => Profile.HintStack = [.. previous, hint];

    public static void NotifyCustomizationChanged() => CustomizationChanged?.Invoke();

    public static void NotifyNewSkin(CustomizeItemType kind, int id) => NewSkinAdded?.Invoke(new(kind, id));

    public static void NotifyChestsChanged() => ChestsAndGiftsChanged?.Invoke();

    private static void StoreResource(ResourceType type, int value)
    {
        Profile.ResourcesValue[type] = value;
        ResourcesOrLevelsChanged?.Invoke();
        ResourceChanged?.Invoke(type);
    }
}
