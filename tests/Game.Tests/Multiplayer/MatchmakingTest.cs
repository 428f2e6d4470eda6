using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Tests.Multiplayer;

public sealed class MatchmakingTest
{
    private static readonly MatchMakingSettings settings = new()
    {
        StartEloPoints = [100, 150],
        SearchPlayerTimout = new(1, 2),
        FirstBattlesTimeout = new(1, 2),
        ELOfreeBattles = 3,
        FirstBattlesBotLevels = [1, 2],
        RangesElo = [new(200, [1]), new(400, [2]), new(600, [])],
        StrengthData = [new(new(0, 900), new(0, 950)), new(new(900, 1200), new(850, 1250)), new(new(1200, 1500), new(1100, 1600))],
    };

    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        ProfileManager.SetProfile(new());
    }

    [TearDown]
    public void TearDown()
    {
        ProfileManager.SetProfile(new());
        stage.Dispose();
    }

    [TestCase(1000, 1000, 25)]
    [TestCase(1000, 1119, 25)]
    [TestCase(1000, 1120, 33)]
    [TestCase(1240, 1000, 10)]
    [TestCase(1000, 1360, 44)]
    [TestCase(100000, 0, 0)]
    public void AnExpectedWinnerGainsLess(int winner, int loser, int expected) =>
        Assert.That(MatchMakingSettings.GetEloChange(winner, loser), Is.EqualTo(expected));

    [TestCase(0, 0, 200, 0)]
    [TestCase(200, 0, 200, 0)]
    [TestCase(201, 200, 400, 1)]
    [TestCase(601, 600, int.MaxValue, 3)]
    public void EveryRatingHasABracket(int elo, int low, int high, int level) =>
        Assert.That((settings.GetEloRange(elo), settings.GetEloLevel(elo)), Is.EqualTo(((low, high), level)));

    [TestCase(2, 0, 0, new[] { 1 })]
    [TestCase(2, 5, 0, new[] { 2 })]
    [TestCase(3, 5, 0, new[] { 1 })]
    [TestCase(3, 5, 500, new[] { 2 })]
    [TestCase(3, 5, 900, new[] { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10 })]
    public void BotLevelsSuitThePlayer(int played, int won, int elo, int[] expected)
    {
        var player = new ProfileData { NumOfPlayedBattles = played, NumOfWonBattle = won, PointsELO = elo };
        Assert.That(settings.GetBotLevels(player), Is.EqualTo(expected));
    }

    [TestCase(500, 0, 0, 900)]
    [TestCase(500, 2, 900, 1200)]
    [TestCase(1100, 1, 850, 1250)]
    [TestCase(1300, 1, 1100, 1600)]
    [TestCase(9000, 1, 850, 1250)]
    [TestCase(9000, 3, 1100, 1600)]
    public void APlayerWhoIsTooStrongForTheArenaMeetsStrongerOpponents(int strength, int arena, int min, int max) =>
        Assert.That(settings.GetStrengthRange(strength, arena), Is.EqualTo((min, max)));

    [Test]
    public void AGeneratedOpponentIsAboutAsStrongAsThePlayer()
    {
        var gameSettings = SettingsProvider.GetMatchMakingSettings();
        var profile = ProfileManager.Profile;
        foreach (var arrow in Enum.GetValues<ArrowheadType>().Where(static arrow => arrow >= 0)) profile.ArrowLevels[arrow] = (int)arrow % 5;
        (profile.BowLevel, profile.ShieldLevel, profile.HeartLevel, profile.PlayerLevel) = (6, 5, 7, 30);
        profile.NumOfPlayedBattles = gameSettings.ELOfreeBattles + 1;
        var player = OwnStartData.BuildPlayerData(new(Side.Left, 0));
        var (min, max) = gameSettings.GetStrengthRange(player.PlayerSTR, arenaLevel: 4);

        int inRangeCount = 0;
        for (int seed = 0; seed < 100; seed++)
        {
            Rnd.Seed(seed);
            var bot = new BotGenerator().Generate(player, gameSettings, arenaLevel: 4);
            var levels = bot.Arrowheads.ToDictionary(static arrow => arrow.Type, static arrow => arrow.Level);
            int strength = ProfileManager.CalculateStrength(new(bot.Heart, bot.ShieldLevel, bot.BowLevel, levels));
            if (strength >= min && strength <= max) inRangeCount++;
            Assert.That(bot.Loc, Is.EqualTo(new Location(Side.Right, 0)));
            Assert.That(bot.Arrowheads[0], Is.EqualTo(new QuiverEntry(ArrowheadType.Empty, levels[ArrowheadType.Empty], -1)));
            Assert.That(bot.Arrowheads.Concat(bot.RandomArrowheads).Select(static arrow => arrow.Type), Is.Unique);
            if (SettingsProvider.GetHatSettings().GetHat(bot.Customization.hat).HideBeard)
                Assert.That(bot.Customization.beard, Is.EqualTo(BeardType.NoBeard));
        }
        Assert.That(inRangeCount, Is.GreaterThan(95));
    }

    /// <summary>The player has a rating of 250 and is in the first arena.</summary>
    [TestCase(250, 5, 1, true, TestName = "An opponent with the same rating is accepted")]
    [TestCase(400, 5, 1, true, TestName = "An opponent from the next bracket is accepted if their search includes the player")]
    [TestCase(401, 5, 1, false, TestName = "An opponent is refused if neither player's search includes the other")]
    [TestCase(250, 1, 1, false, TestName = "An arrow that isn't available at the opponent's level is refused")]
    [TestCase(250, 5, 15, false, TestName = "A bow that is too strong for the arena is refused")]
    public void OnlyOpponentsThatASearchCanFindAreAccepted(int rating, int level, int bow, bool isPossible)
    {
        (ProfileManager.Profile.PointsELO, ProfileManager.Profile.BowLevel, BattleHandover.ArenaIndex) = (250, bow, 1);
        var opponent = OwnStartData.BuildPlayerData(new(Side.Right, 0)) with
        {
            PointsELO = rating,
            CharLevel = level,
            Arrowheads = [new(ArrowheadType.Empty, 1, -1), new(ArrowheadType.Fire, 1, 2)],
        };
        opponent = opponent with { PlayerSTR = ProfileManager.Profile.PlayerStrength + 100 };
        ProfileManager.Profile.BowLevel = 1;
        Assert.That((StartDataCheck.IsPossible(opponent), StartDataCheck.IsPossible(opponent with { PlayerSTR = 0 })), Is.EqualTo((isPossible, false)));
    }

    [Test]
    public void InTheFirstBattlesTheOpponentHasThePlayersEquipment()
    {
        var player = OwnStartData.BuildPlayerData(new(Side.Right, 0));
        var bot = new BotGenerator().Generate(player, SettingsProvider.GetMatchMakingSettings(), arenaLevel: 1);
        Assert.That(
            (bot.Heart, bot.BowLevel, bot.Arrowheads, bot.PlayerName == player.PlayerName, bot.Loc.Side),
            Is.EqualTo((player.Heart, player.BowLevel, player.Arrowheads, false, Side.Left)));
    }
}
