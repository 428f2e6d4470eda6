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

/// <summary>After a battle. Everything is booked already, so the player may skip all of it.</summary>
public sealed partial class VersusScreen
{
    /// <summary>Seconds.</summary>
    private const float FlagTime = 0.35f, LookTime = 0.5f, TitleTime = 0.5f, GainTime = 0.8f, ExperienceTime = 1, NewLevelTime = 0.9f;

    private const float GiftComes = 0.25f, GiftFlies = 0.7f, GiftBurns = 1.2f, QuestTime = 1, QuestDoneTime = 0.5f;

    private bool isSkipping;

    /// <summary>What is shown one after another. What a battle can bring besides gets a line here.</summary>
    private IEnumerable<ResultStep> Steps =>
    [
        new(TitleTime, "", static _ => { }),
        new(GainTime, BattleLedger.Last is { Coins: > 0 } ? "CoinsIncrease" : "", parts.Result.ShowGains),
        .. ExperienceSteps,
        .. GiftSteps,
        .. QuestSteps,
    ];

    /// <summary>At each new level the bar stops at its end, so that the player sees it.</summary>
    private IEnumerable<ResultStep> ExperienceSteps
    {
        get
        {
            var stretches = parts.Result.FindStretches();
            for (int i = 0; i < stretches.Count; i++)
            {
                var stretch = stretches[i];
                if (i > 0) yield return new(NewLevelTime, "LevelDing", _ => parts.Result.ShowNewLevel());
                yield return new(ExperienceTime / stretches.Count, "ExpIncrease", way => parts.Result.ShowExperience(stretch, way));
            }
        }
    }

    /// <summary>Into its place, if there was one.</summary>
    private IEnumerable<ResultStep> GiftSteps
    {
        get
        {
            foreach (int slot in parts.Gifts.NewSlots)
            {
                var place = parts.Gifts.GiftOpeners[slot];
                parts.WonGift.SetGift(place.Settings);
                yield return new(GiftComes, "BuyChestAppearing", parts.WonGift.Show);
                yield return new(GiftFlies, "", way => parts.WonGift.Fly(place, way));
                yield return new(0, "BuyChestPlaced", static _ => { });
            }
            if (BattleLedger.Last?.BurntGift is not { } burnt) yield break;
            parts.WonGift.SetGift(burnt);
            yield return new(GiftComes, "BuyChestAppearing", parts.WonGift.Show);
            yield return new(GiftBurns, "GiftBurn", parts.WonGift.Burn);
        }
    }

    /// <summary>Where the gift has flown away.</summary>
    private IEnumerable<ResultStep> QuestSteps
    {
        get
        {
            if (!parts.Quests.HasProgress) yield break;
            yield return new(QuestTime, "ExpIncrease", parts.Quests.ShowProgress);
            if (parts.Quests.HasFinished) yield return new(QuestDoneTime, "LevelDing", parts.Quests.ShowDone);
        }
    }

    /// <summary>For another duel here.</summary>
    private static int MissingCoins => SettingsProvider.GetArenaRewardSettings(ArenaIndex).CoinsEntry - ProfileManager.GetResource(ResourceType.Coins);

    private IEnumerator ShowResult()
    {
        (isSkipping, ExtraRewardCoins) = (false, 0);
        bool isWon = EntryState == State.Win;
        var profile = ProfileManager.Profile;
        var result = BattleLedger.Last ?? new(isWon, 0, 0, 0, 0, profile.PlayerLevel, profile.PlayerExp);
        BottomMainUI.PendingBattleResult = isWon ? 1 : 2;
        var player = OwnStartData.BuildPlayerData(default);
        if (!isWon) parts.Ground.World = parts.World.Dusk();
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
        for (int i = 0; i < parts.Gifts.GiftOpeners.Count; i++) parts.Gifts.GiftOpeners[i].SetHidden(parts.Gifts.NewSlots.Contains(i));
        parts.Skip.Object.SetActive(true);
        SoundManager.PlaySound("ScreenDividing");
        if (ArenaIndex > 0 && profile.VersusScreenExtraRewardsProfile.IsInterstitialAvailable()) MobileAdsManager.Instance.Interstitial.Request(AdPlacement.Win_core_gameplay);
        foreach (var step in Steps) yield return Show(step);
        ShowButtons();
        if (ArenaIndex > 0 && VersusScreenExtraRewardBlock.IsOffered) OfferMore(isWon);
    }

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
        parts.Next.Object.SetActive(true);
        parts.Again.Object.SetActive(ArenaIndex > 0);
        parts.SetRematchPrice(SettingsProvider.GetArenaRewardSettings(ArenaIndex).CoinsEntry);
        RefreshRematch();
        EventSystem.Current.FirstSelected = parts.Next.Object;
    }

    private void OfferMore(bool isWon)
    {
        int amount = SettingsProvider.GetArenaRewardSettings(ArenaIndex).GetExtraReward(isWon);
        if (amount == 0) return;
        parts.Extra.Setup(amount, isWon ? AdPlacement.Win_battle_bonus : AdPlacement.Lose_battle_bonus, OnExtraRewardGranted);
        // Quests lie where it would hang.
        if (parts.Quests.HasProgress) parts.Extra.Stand(parts.Page, Style.Side + 432 + 24 + 252 + 24);
        parts.Extra.Show();
    }

    private void OnExtraRewardGranted(int coins)
    {
        ExtraRewardCoins += coins;
        SoundManager.PlaySound("CoinsIncrease");
        parts.Result.AddCoins(coins);
        RefreshRematch();
    }

    private void RefreshRematch() => parts.Again.Interactable = MissingCoins <= 0 || NotEnoughResPopup.CanHelp(ResourceType.Coins, MissingCoins);

    private void PlayAgain()
    {
        if (MissingCoins > 0)
        {
            NotEnoughResPopup.Show(ResourceType.Coins, MissingCoins);
            return;
        }
        isAgain = true;
        SetEntry(ArenaIndex, State.Searching);
        UiController.SetInteractable(PageName, false);
        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(PageName));
    }

    /// <param name="Sound">Nothing for silence.</param>
    /// <param name="Show">Gets how far it is, from 0 to 1, and 1 in any case.</param>
    private sealed record ResultStep(float Seconds, string Sound, Action<float> Show);
}
