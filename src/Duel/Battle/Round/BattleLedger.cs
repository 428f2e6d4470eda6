using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Battle;

/// <summary>
/// What a battle costs and brings. All of it is booked here and only here, as soon as it is certain: whoever closes the game a moment later finds it when he comes
/// back, and nobody gets it twice.
/// </summary>
public static class BattleLedger
{
    /// <summary>Of the last battle since the game was started; nothing until it is decided.</summary>
    public static BattleResult? Last { get; private set; }

    private static ProfileData Profile => ProfileManager.Profile;

    private static MatchMakingSettings Matchmaking => SettingsProvider.GetMatchMakingSettings();

    /// <summary>The opponents have met. Until he wins, the player's rating is what it will be if he loses: leaving a battle is no way out.</summary>
    public static void Open()
    {
        Last = null;
        if (BattleHandover.PendingGameMode == GameMode.WithFriendOnline) return;    // it costs nothing, and brings nothing but fun
        var session = MultiplayerStuff.I;
        session.CoinStake = SettingsProvider.GetArenaRewardSettings(BattleHandover.ArenaIndex).CoinsEntry;
        if (Profile.NumOfPlayedBattles >= Matchmaking.ELOfreeBattles)
        {
            session.EloChange = MatchMakingSettings.GetEloChange(Profile.PointsELO, session.GetOpponentData().PointsELO) - MatchMakingSettings.ELO_STEP;
            ProfileManager.AddEloPoints(session.EloChange);
        }
        Profile.BattleInProgress = true;
        SaveProvider.Save(withCloud: true);
    }

    /// <summary>The battle is decided. Every further call for the same battle does nothing.</summary>
    public static void Settle(bool isWon)
    {
        if (!Profile.BattleInProgress) return;
        Profile.BattleInProgress = false;
        var arena = SettingsProvider.GetArenaRewardSettings(BattleHandover.ArenaIndex);
        var (level, experience) = (Profile.PlayerLevel, Profile.PlayerExp);
        ProfileManager.PushWinResult(isWon);
        int rating = CountBattle(isWon);
        if (isWon) Pay(arena);
        var burntGift = isWon ? KeepGift() : null;
        ProfileManager.AddExperience(arena.GetExpReward(isWon));
        SaveProvider.Save(withCloud: true);
        Last = new(isWon, rating, isWon ? arena.CoinsReward : -arena.CoinsEntry, isWon ? arena.GemsReward : 0, Profile.PlayerExp - experience, level, experience) { BurntGift = burntGift };
    }

    /// <summary>As soon as the round has a winner.</summary>
    public static void SettleWhenDecided() =>
        RoundController.I.Listen(static () => RoundController.WinnerDeclared += Settle, static () => RoundController.WinnerDeclared -= Settle);

    /// <summary>The versus page shows the result when the menus open.</summary>
    public static void ShowResult(Archer? winner)
    {
        bool isWon = !RoundController.I.HasLeft && (winner?.IsPlayer ?? MultiplayerStuff.I.State == ConnectionState.OpponentLeft);
        Settle(isWon);
        BattleHandover.EntryMode = MenuEntryMode.Versus;
        BattleHandover.EntryState = isWon ? VersusEntry.Win : winner is null || RoundController.I.HasLeft ? VersusEntry.TechLose : VersusEntry.Lose;
    }

    private static void Settle(Archer winner) => Settle(winner.IsPlayer);

    /// <summary>Returns what it did to the rating.</summary>
    private static int CountBattle(bool isWon)
    {
        int before = MultiplayerStuff.I.GetPlayerData((byte)MultiplayerStuff.I.OwnLocation.Side).PointsELO;
        Profile.NumOfPlayedBattles++;
        if (isWon)
        {
            int won = ++Profile.NumOfWonBattle;
            bool isFree = Profile.NumOfPlayedBattles <= Matchmaking.ELOfreeBattles;
            ProfileManager.SetEloPoints(before + (isFree
                ? Matchmaking.GetStartEloPoints(won) - Matchmaking.GetStartEloPoints(won - 1)
                : MultiplayerStuff.I.EloChange + MatchMakingSettings.ELO_STEP));
        }
        AnalyticsAggregator.LogFirstRating();
        return Profile.PointsELO - before;
    }

    private static void Pay(ArenaRewardSettings arena)
    {
        ProfileManager.AddResource(ResourceType.Coins, arena.CoinsReward, ResourceGainSource.VersusScreenAfterBattle);
        ProfileManager.AddResource(ResourceType.Gems, arena.GemsReward, ResourceGainSource.VersusScreenAfterBattle);
        Profile.BattlePassProfile.SpendTokenAndAddExp(arena.BpExpReward);
        QuestManager.AddRoyalGiftProgress(1);
    }

    /// <summary>Without a free place it is lost, and with it its turn.</summary>
    /// <returns>What was lost.</returns>
    private static GiftSettings? KeepGift()
    {
        int places = Profile.GiftParams.Count(static gift => gift.IsEmpty);
        if (places <= Profile.NewGifts.Count) return ProfileManager.TakeNextGiftSettings();
        ProfileManager.AddNewGift(BattleHandover.ArenaIndex);
        return null;
    }
}
