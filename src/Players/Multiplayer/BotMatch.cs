using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Sets up battles against a bot.</summary>
public static class BotMatch
{
    /// <summary>
    /// Sets up a battle against a bot without searching for an opponent. The battle begins when the battle scene is loaded.
    /// </summary>
    /// <param name="botLevel">Skill level of the bot, starting from 1. Pass null for a level that suits the player.</param>
    /// <param name="side">
    /// The player's side. Defaults to the left until the player's first victory, and to a random side after that.
    /// </param>
    public static void Prepare(int? botLevel = null, Side? side = null)
    {
        CreateSession(side);
        SetMode(botLevel);
    }

    /// <summary>Selects a battle against a bot as the mode for the next battle scene.</summary>
    /// <param name="botLevel">Skill level of the bot, starting from 1. Pass null for a level that suits the player.</param>
    public static void SetMode(int? botLevel = null) =>
        PendingBattleMode.Set(GameMode.SinglePlayer, botLevel ?? SettingsProvider.GetMatchMakingSettings().GetRandomBotLevel(ProfileManager.Profile));

    /// <summary>Creates a session with the player and a bot of similar strength.</summary>
    /// <param name="side">
    /// The player's side. Defaults to the left until the player's first victory, and to a random side after that.
    /// </param>
    public static void CreateSession(Side? side = null)
    {
        var settings = SettingsProvider.GetMatchMakingSettings();
        var location = new Location(side ?? (FirstDuel.IsPending || Rnd.Chance(0.5f) ? Side.Left : Side.Right), 0);
        MatchmakingManager.PlayerSide = (byte)location.Side;
        var player = OwnStartData.BuildPlayerData(location);

        var session = MultiplayerStuff.Create();
        session.SetBot();
        session.OwnLocation = location;
        session.StrengthIndex = settings.GetStrengthIndex(player.PlayerSTR);
        session.SetPlayerData((byte)location.Side, player);
        session.SetPlayerData((byte)location.Side.Opposite(), new BotGenerator().Generate(player, settings, BattleHandover.ArenaIndex));
    }
}
