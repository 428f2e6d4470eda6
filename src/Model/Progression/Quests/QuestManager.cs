using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Runs the royal gift: each won duel fills a bar, a full bar opens one gift, and after some hours there are new ones. It goes on in the menus; battles only tell of
/// the duels that were won.
/// </summary>
public sealed class QuestManager : SingleBehaviour<QuestManager>
{
    private const float Period = 1;

    private float untilCheck;

    /// <summary>The bar, or how many gifts are left.</summary>
    public static event Action? RoyalGiftProgressChanged;

    /// <summary>The bar is full, and there is a gift to open.</summary>
    public static bool IsRoyalGiftReady => Profile.CurRoyalGiftAmount > 0 && Profile.CurRoyalGiftProgress >= Settings.RoyalGiftProgressBar;

    public static TimeSpan TimeToNextRoyalGift => Profile.RoyalQuestLastReset + TimeSpan.FromMinutes(Settings.RoyalGiftResetTimer) - TimeManager.Now;

    private static ProfileData Profile => ProfileManager.Profile;

    private static QuestSettings Settings => SettingsProvider.GetQuestSettings();

    /// <summary>Nothing while there is no gift to win.</summary>
    public static void AddRoyalGiftProgress(int amount)
    {
        if (!ProfileManager.IsTutorialCompleted) return;
        Refill();
        if (Profile.CurRoyalGiftAmount <= 0) return;
        Profile.CurRoyalGiftProgress = Math.Clamp(Profile.CurRoyalGiftProgress + amount, 0, Settings.RoyalGiftProgressBar);
        RoyalGiftProgressChanged.Raise();
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnFrame()
    {
        untilCheck -= Time.Delta;
        if (untilCheck > 0 || !ProfileManager.IsTutorialCompleted) return;
        untilCheck = Period;
        Refill();
    }

    /// <summary>If it is time, there are as many gifts as at first. The bar stays as it is.</summary>
    private static void Refill()
    {
        Profile.RoyalQuestLastReset = TimeManager.AtMostNow(Profile.RoyalQuestLastReset);
        if (TimeToNextRoyalGift > TimeSpan.Zero) return;
        (Profile.RoyalQuestLastReset, Profile.CurRoyalGiftAmount) = (TimeManager.Now, Settings.RoyalGiftAmount);
        ProfileManager.AskForSave(withCloud: false);
        RoyalGiftProgressChanged.Raise();
    }
}
