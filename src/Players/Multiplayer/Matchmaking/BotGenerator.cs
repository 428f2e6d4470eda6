using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Creates bots that could pass for human players, with a name, an appearance and equipment that suit the player's level.
/// </summary>
public sealed class BotGenerator : IMatchmakingLogger
{
    /// <summary>Maximum level difference between the bot and the player.</summary>
    private const int MaxLevelDifference = 2;

    /// <summary>
    /// Maximum rating difference between the bot and the player. Too small to change how many rating points a battle is worth.
    /// </summary>
    private const int MaxPointsDifference = 40;

    /// <summary>Creates a bot for the next battle.</summary>
    /// <param name="player">The bot's opponent.</param>
    /// <param name="settings">Settings that limit the bot's strength.</param>
    /// <param name="arenaLevel">Arena number, starting at 1.</param>
    public PlayerStartSyncData Generate(PlayerStartSyncData player, MatchMakingSettings settings, int arenaLevel)
    {
        this.LogMatchmaking("GENERATE BOT");
        string name = ProfileManager.GetNextBotName();

        var bot = player with
        {
            PlayerName = name,
            PlayerID = $"{Engine.Platform.DeviceModel}||{name}",
            Loc = new(player.Loc.Side.Opposite(), 0),
            FlagData = player.FlagData with { Texture = FlagPicture.Encode(FlagPicture.CreateBlank()) },
            Customization = GenerateLook(player.CharLevel),
            CharLevel = Math.Clamp(player.CharLevel + Rnd.Random(-MaxLevelDifference, MaxLevelDifference + 1), 1, ConfigProvider.GetLevelExp().Count),
            PointsELO = Math.Max(0, player.PointsELO + Rnd.Random(-MaxPointsDifference, MaxPointsDifference + 1)),
        };

        // In the first battles, the bot has the same equipment as the player.
        bool isFirstBattle = ProfileManager.Profile.NumOfPlayedBattles <= settings.ELOfreeBattles;
        if (isFirstBattle) return bot;

        var gear = new BotGear(player, settings.GetStrengthRange(player.PlayerSTR, arenaLevel));
        gear.FitToRange();
        this.LogMatchmaking($"BOT TOTAL STRENGTH: {gear.Strength}");
        var (arrowheads, randomArrowheads) = gear.FillQuiver(player.QuiverLevel);
        return bot with
        {
            BowLevel = gear.Bow,
            ShieldLevel = gear.Shield,
            Heart = gear.Heart,
            PlayerSTR = gear.Strength,
            Arrowheads = arrowheads,
            RandomArrowheads = randomArrowheads,
        };
    }

    private static FullCustomization GenerateLook(int level)
    {
        var settings = SettingsProvider.GetBotGeneratorSettings();
        var look = settings.GenerateCustomization(level);
        look.bow = settings.GetBowType(level);
        look.emoji = settings.GetEmoji(level);
        look.phrases = settings.GetPhrases(level);
        return look;
    }
}
