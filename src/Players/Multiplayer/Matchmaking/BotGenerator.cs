using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Makes up an opponent who could be a person: with a name, a look and things of about the player's own level.</summary>
public sealed class BotGenerator : IMatchmakingLogger
{
    /// <summary>How far its level and rating are from the player's. So little changes nothing in what a duel is worth.</summary>
    private const int MaxLevelDifference = 2, MaxPointsDifference = 40;

    /// <param name="player">Whom the bot will meet.</param>
    /// <param name="settings">How strong it may be.</param>
    /// <param name="arenaLevel">Where they meet, from 1.</param>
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
        bool isFirstBattle = ProfileManager.Profile.NumOfPlayedBattles <= settings.ELOfreeBattles;
        if (isFirstBattle) return bot;

        var gear = new BotGear(player, settings.GetStrengthRange(player.PlayerSTR, arenaLevel));
        gear.FitToRange();
        this.LogMatchmaking($"BOT TOTAL STRENGTH: {gear.Strength}");
        var (arrowheads, randomArrowheads) = gear.FillQuiver(player.QuiverLevel);
        return bot with
        {
            BowLevel = gear.Bow, ShieldLevel = gear.Shield, Heart = gear.Heart, PlayerSTR = gear.Strength, Arrowheads = arrowheads, RandomArrowheads = randomArrowheads,
        };
    }

    private static FullCustomization GenerateLook(int level)
    {
        var settings = SettingsProvider.GetBotGeneratorSettings();
        var look = settings.GenerateCustomization(level);
        (look.bow, look.emoji, look.phrases) = (settings.GetBowType(level), settings.GetEmoji(level), settings.GetPhrases(level));
        return look;
    }
}
