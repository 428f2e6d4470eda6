using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Sets up a battle against a bot.</summary>
public static class BotMatch
{
    /// <summary>The battle that the round scene plays next, without a search.</summary>
    /// <param name="botLevel">How well it plays; one that suits the player if nothing is said.</param>
    /// <param name="side">The player's; drawn if nothing is said.</param>
    public static void Prepare(int? botLevel = null, Side? side = null)
    {
        CreateSession(side);
        SetMode(botLevel);
    }

    public static void SetMode(int? botLevel = null) =>
        PendingBattleMode.Set(GameMode.SinglePlayer, botLevel ?? SettingsProvider.GetMatchMakingSettings().GetRandomBotLevel(ProfileManager.Profile));

    /// <summary>The player on one side, whom he could have met on the other.</summary>
    /// <inheritdoc cref="Prepare"/>
    public static void CreateSession(Side? side = null)
    {
        var settings = SettingsProvider.GetMatchMakingSettings();
        var own = new Location(side ?? (FirstDuel.IsAhead || Rnd.Chance(0.5f) ? Side.Left : Side.Right), 0);
        MatchmakingManager.PlayerSide = (byte)own.Side;
        var player = OwnStartData.BuildPlayerData(own);

        var session = MultiplayerStuff.Create();
        session.SetBot();
        session.OwnLocation = own;
        session.StrengthIndex = settings.GetStrengthIndex(player.PlayerSTR);
        session.SetPlayerData((byte)own.Side, player);
        session.SetPlayerData((byte)own.Side.Opposite(), new BotGenerator().Generate(player, settings, BattleHandover.ArenaIndex));
    }
}
