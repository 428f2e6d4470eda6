using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Battle;

/// <summary>
/// Applies a battle's effects to the player's profile: first when it starts, and again as soon as it is decided, so players keep their
/// rewards even if they quit right away. No other code may grant these rewards, or players could receive them twice.
/// </summary>
public static class BattleLedger
{
    /// <summary>
    /// Result of the most recent battle. Null until it is decided, after battles with friends, and after a restart of the game.
    /// </summary>
    public static BattleResult? LastResult { get; private set; }

    private static ProfileData Profile => ProfileManager.Profile;

    private static MatchMakingSettings Matchmaking => SettingsProvider.GetMatchMakingSettings();

    /// <summary>
    /// Records the start of a battle. The player's rating drops as if they had already lost, and is corrected after a win. Quitting the
    /// game therefore counts as a defeat.
    /// </summary>
    public static void Begin()
    {
        LastResult = null;
        // Battles with friends cost nothing and have no rewards.
        if (BattleHandover.PendingGameMode == GameMode.WithFriendOnline) return;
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

    /// <summary>
    /// Applies the result of the current battle to the player's profile. Only the first call for each battle has an effect.
    /// </summary>
    public static void Settle(bool isWon)
    {
        if (!Profile.BattleInProgress) return;
        Profile.BattleInProgress = false;

        var arena = SettingsProvider.GetArenaRewardSettings(BattleHandover.ArenaIndex);
        int level = Profile.PlayerLevel;
        int experience = Profile.PlayerExp;
        ProfileManager.PushWinResult(isWon);

        int rating = CountBattle(isWon);
        if (isWon) GrantRewards(arena);
        var lostGift = isWon ? AddGift() : null;
        ProfileManager.AddExperience(arena.GetExpReward(isWon));
        SaveProvider.Save(withCloud: true);

        LastResult = new(
            IsWon: isWon,
            RatingChange: rating,
            // If the player was disconnected before the battle began, they haven't paid the entry fee.
            Coins: isWon ? arena.CoinsReward : MultiplayerStuff.I.CoinStake - arena.CoinsEntry,
            Gems: isWon ? arena.GemsReward : 0,
            Experience: Profile.PlayerExp - experience,
            LevelBefore: level,
            TotalExperienceBefore: experience)
        {
            LostGift = lostGift,
        };
    }

    /// <summary>Subscribes to the current round, to apply its result as soon as there is a winner.</summary>
    public static void SettleWhenDecided() =>
        RoundController.I.Listen(static () => RoundController.WinnerDeclared += Settle, static () => RoundController.WinnerDeclared -= Settle);

    /// <summary>
    /// Applies the result of the current battle unless that has already happened, and makes the menus show it when they open.
    /// </summary>
    /// <param name="winner">The winner, or null if the round ended without one.</param>
    public static void ShowResult(Archer? winner)
    {
        bool isWon = !RoundController.I.HasLeft && (winner?.IsPlayer ?? MultiplayerStuff.I.State == ConnectionState.OpponentLeft);
        Settle(isWon);

        BattleHandover.EntryMode = MenuEntryMode.Versus;
        var defeat = winner is null || RoundController.I.HasLeft ? VersusEntry.TechLose : VersusEntry.Lose;
        BattleHandover.EntryState = isWon ? VersusEntry.Win : defeat;
    }

    private static void Settle(Archer winner) => Settle(winner.IsPlayer);

    /// <summary>Adds the battle to the player's statistics and updates the rating.</summary>
    /// <returns>Difference between the player's new rating and their rating before the battle.</returns>
    private static int CountBattle(bool isWon)
    {
        int ratingBefore = MultiplayerStuff.I.GetPlayerData((byte)MultiplayerStuff.I.OwnLocation.Side).PointsELO;
        Profile.NumOfPlayedBattles++;
        if (isWon)
        {
            int won = ++Profile.NumOfWonBattle;
            bool isFree = Profile.NumOfPlayedBattles <= Matchmaking.ELOfreeBattles;
            int change = isFree
                ? Matchmaking.GetStartEloPoints(won) - Matchmaking.GetStartEloPoints(won - 1)
                : MultiplayerStuff.I.EloChange + MatchMakingSettings.ELO_STEP;
            ProfileManager.SetEloPoints(ratingBefore + change);
        }
        AnalyticsAggregator.LogFirstRating();
        return Profile.PointsELO - ratingBefore;
    }

    private static void GrantRewards(ArenaRewardSettings arena)
    {
        ProfileManager.AddResource(ResourceType.Coins, arena.CoinsReward, ResourceGainSource.VersusScreenAfterBattle);
        ProfileManager.AddResource(ResourceType.Gems, arena.GemsReward, ResourceGainSource.VersusScreenAfterBattle);
        Profile.BattlePassProfile.SpendTokenAndAddExp(arena.BpExpReward);
        QuestManager.AddRoyalGiftProgress(1);
    }

    /// <summary>
    /// Gives the player the next gift in the sequence. If all gift slots are full, the gift is lost, but the sequence still advances.
    /// </summary>
    /// <returns>The lost gift, or null if there was a free slot.</returns>
    private static GiftSettings? AddGift()
    {
        int freeSlots = Profile.GiftParams.Count(static gift => gift.IsEmpty);
        if (freeSlots <= Profile.NewGifts.Count) return ProfileManager.TakeNextGiftSettings();
        ProfileManager.AddNewGift(BattleHandover.ArenaIndex);
        return null;
    }
}
