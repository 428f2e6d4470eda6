using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Tamsel.UI;

namespace Kelthorn.Menus;

public sealed partial class VersusScreen
{
    /// <summary>Time to wait for the flags to unroll or roll up, in seconds.</summary>
    private const float FlagTime = 0.35f;

    /// <summary>Pause that gives the player time to look at the opponent or the revealed arrows, in seconds.</summary>
    private const float LookTime = 0.5f;

    private const float TitleTime = 0.5f;
    private const float GainTime = 0.8f;
    private const float ExperienceTime = 1;
    private const float NewLevelTime = 0.9f;

    private const float GiftAppearTime = 0.25f;
    private const float GiftFlightTime = 0.7f;
    private const float GiftBurnTime = 1.2f;

    private const float QuestTime = 1;
    private const float QuestDoneTime = 0.5f;

    private bool isSkipping;

    /// <summary>
    /// Animation steps that present the battle result, in order. Add a step here for anything else that a battle can change.
    /// </summary>
    private IEnumerable<ResultStep> Steps =>
    [
        new(TitleTime, "", static _ => { }),
        new(GainTime, BattleLedger.LastResult is { Coins: > 0 } ? "CoinsIncrease" : "", parts.Result.ShowGains),
        .. ExperienceSteps,
        .. GiftSteps,
        .. QuestSteps,
    ];

    /// <summary>
    /// Animation steps that fill the experience bar, with a pause at each new level. Empty if the player has gained no experience.
    /// </summary>
    private IEnumerable<ResultStep> ExperienceSteps
    {
        get
        {
            if (BattleLedger.LastResult is not { Experience: > 0 }) yield break;
            var spans = parts.Result.GetExperienceSpans();
            for (int i = 0; i < spans.Count; i++)
            {
                var span = spans[i];
                if (i > 0) yield return new(NewLevelTime, "LevelDing", _ => parts.Result.ShowNewLevel());
                yield return new(ExperienceTime / spans.Count, "ExpIncrease", progress => parts.Result.ShowExperience(span, progress));
            }
        }
    }

    /// <summary>Animation steps that move newly won gifts into their slots. If no slot was free, the gift burns instead.</summary>
    private IEnumerable<ResultStep> GiftSteps
    {
        get
        {
            foreach (int slot in parts.Gifts.NewSlots)
            {
                var place = parts.Gifts.GiftOpeners[slot];
                parts.WonGift.SetGift(place.Settings);
                yield return new(GiftAppearTime, "BuyChestAppearing", parts.WonGift.Show);
                yield return new(GiftFlightTime, "", progress => parts.WonGift.Fly(place, progress));
                yield return new(0, "BuyChestPlaced", static _ => { });
            }

            if (BattleLedger.LastResult?.LostGift is not { } burnt) yield break;
            parts.WonGift.SetGift(burnt);
            yield return new(GiftAppearTime, "BuyChestAppearing", parts.WonGift.Show);
            yield return new(GiftBurnTime, "GiftBurn", parts.WonGift.Burn);
        }
    }

    /// <summary>Animation steps that show quest progress.</summary>
    private IEnumerable<ResultStep> QuestSteps
    {
        get
        {
            if (!parts.Quests.HasProgress) yield break;
            yield return new(QuestTime, "ExpIncrease", parts.Quests.ShowProgress);
            if (parts.Quests.HasCompletedQuest) yield return new(QuestDoneTime, "LevelDing", parts.Quests.ShowDone);
        }
    }

    /// <summary>
    /// Number of coins that the player still needs to afford another duel in this arena. Zero or less if they have enough.
    /// </summary>
    private static int MissingCoins => SettingsProvider.GetArenaRewardSettings(ArenaIndex).CoinsEntry - ProfileManager.GetResource(ResourceType.Coins);

    /// <summary>
    /// Plays the result animations and then shows the buttons. All rewards have already been granted, so the player can skip the
    /// animations.
    /// </summary>
    private IEnumerator ShowResult()
    {
        isSkipping = false;
        ExtraRewardCoins = 0;
        bool isWon = EntryState == State.Win;
        var profile = ProfileManager.Profile;
        var result = BattleLedger.LastResult
            ?? new(isWon, RatingChange: 0, Coins: 0, Gems: 0, Experience: 0, LevelBefore: profile.PlayerLevel, TotalExperienceBefore: profile.PlayerExp);

        var player = OwnStartData.BuildPlayerData(default);
        if (!isWon) parts.Background.World = parts.World.Dusk();
        parts.Left.Setup(player, isBeaten: !isWon);
        parts.Left.ShowName(true);
        parts.Models.SetPlayerCustomization(player.Customization);
        parts.Models.ShowOnlyPlayer();
        parts.Models.PlayResult(isWon);

        parts.Result.Begin(result);
        parts.Quests.Begin();
        parts.Confetti.Object.SetActive(isWon);
        parts.Gifts.Object.SetActive(true);
        parts.Gifts.FillSlotsFromNewGifts();
        for (int i = 0; i < parts.Gifts.GiftOpeners.Count; i++)
            parts.Gifts.GiftOpeners[i].SetHidden(parts.Gifts.NewSlots.Contains(i)); // until the gift arrives
        parts.Skip.Object.SetActive(true);

        SoundManager.PlaySound("ScreenDividing");
        if (ArenaIndex > 0 && profile.VersusScreenExtraRewardsProfile.IsInterstitialAvailable())
            MobileAdsManager.Instance.Interstitial.Request(AdPlacement.Win_core_gameplay);

        foreach (var step in Steps) yield return Show(step);
        ShowButtons();
        if (ArenaIndex > 0 && VersusScreenExtraRewardBlock.IsOffered) OfferExtraReward(isWon);
    }

    /// <summary>Plays an animation step, or jumps to its end if the player skips the result.</summary>
    private IEnumerator Show(ResultStep step)
    {
        if (step.Sound != "" && !isSkipping) SoundManager.PlaySound(step.Sound);
        for (float time = 0; time < step.Seconds && !isSkipping; time += Time.Delta)
        {
            step.Show(time / step.Seconds);
            yield return null;
        }
        step.Show(1);
    }

    private void SkipResult() => isSkipping = true;

    private void ShowButtons()
    {
        parts.Skip.Object.SetActive(false);
        PaperMotion.Fade(parts.Next.Object, show: true);
        PaperMotion.Fade(parts.Rematch.Object, show: ArenaIndex > 0);
        parts.SetRematchPrice(SettingsProvider.GetArenaRewardSettings(ArenaIndex).CoinsEntry);
        RefreshRematch();
        EventSystem.Current.FirstSelected = parts.Next.Object;
    }

    /// <summary>Offers extra coins for watching an advert.</summary>
    private void OfferExtraReward(bool isWon)
    {
        int amount = SettingsProvider.GetArenaRewardSettings(ArenaIndex).GetExtraReward(isWon);
        if (amount == 0) return;

        parts.ExtraReward.Setup(amount, isWon ? AdPlacement.Win_battle_bonus : AdPlacement.Lose_battle_bonus, OnExtraRewardGranted);
        // The quests cover the usual position of the button.
        if (parts.Quests.HasProgress)
            parts.ExtraReward.MoveToBottomRow(parts.Page, Style.SideMargin + NextWidth + ButtonGap + RematchWidth + ButtonGap);
        parts.ExtraReward.Show();
    }

    private void OnExtraRewardGranted(int coins)
    {
        ExtraRewardCoins += coins;
        SoundManager.PlaySound("CoinsIncrease");
        parts.Result.AddCoins(coins);
    }

    /// <summary>Enables the rematch button if the player can afford another duel, or can buy the missing coins.</summary>
    private void RefreshRematch() => parts.Rematch.Interactable = MissingCoins <= 0 || NotEnoughResPopup.HasAffordableLot(ResourceType.Coins, MissingCoins);

    private void StartRematch()
    {
        if (MissingCoins > 0)
        {
            NotEnoughResPopup.Show(ResourceType.Coins, MissingCoins);
            return;
        }
        isRematch = true;
        SetEntry(ArenaIndex, State.Searching);
        UiController.SetInteractable(PageName, false);
        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(PageName));
    }

    /// <summary>One step of the animation that presents the battle result.</summary>
    /// <param name="Seconds">Duration of the animation, in seconds.</param>
    /// <param name="Sound">Name of the sound to play at the start, or an empty string for none.</param>
    /// <param name="Show">
    /// Updates the animation to the given progress, from 0 to 1. Always called with 1 at the end, even if the player skips the result.
    /// </param>
    private sealed record ResultStep(float Seconds, string Sound, Action<float> Show);
}
