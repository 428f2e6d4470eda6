using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Training against a dummy with the same health and shield as the player. The player's arrows never run out.</summary>
public sealed class TrainingFightBeh(IRoundController round) : FightBeh(round)
{
    private const string DummyTemplate = "DummyTraining", SettingsName = "TrainingArena";

    public override bool UsesTurnTimer => false;

    public override void Run()
    {
        BattleHandover.EntryMode = MenuEntryMode.Menu;
        BattleHandover.PendingGameMode = GameMode.Training;
        var settings = ConfigProvider.GetTrainingRoundParams(SettingsName);
        LevelController.I.BuildLevel(LevelPick.PickDistance(), settings.Obstacles, settings.Back);
        TurnController.I.SetStrategy(InputModeType.Training);

        var player = new Location(Rnd.Chance(0.5f) ? Side.Left : Side.Right, 0);
        Controllers[(int)player.Side] = [CreatePlayer(player)];
        Controllers[(int)player.Side.Opposite()] = [CreateDummy(new(player.Side.Opposite(), 0), settings.BotLevel)];
        GetArchers();
        PrepareRound(settings.Wind, settings.Gravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(player);
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner)
    {
        BattleHandover.EntryMode = MenuEntryMode.Tournament;
        SceneLoader.LoadScene(SceneId.Start);
    }

    private static ArcherController CreatePlayer(Location location)
    {
        var data = OwnStartData.Build(Guid.NewGuid().ToString());
        data = data with { Loc = location, Arrowheads = Array.ConvertAll(data.Arrowheads, arrow => arrow with { Amount = -1 }) };
        return ArcherFactory.CreateFromStartData(location, data, ArcherControllerKind.Input, new InputSetup(InputModeType.Training));
    }

    private static ArcherController CreateDummy(Location location, int level)
    {
        var profile = ProfileManager.Profile;
        var dummy = new ArcherSetup
        {
            Name = Localization.Get("lbl_doll"),
            Location = location,
            Health = ConfigProvider.GetCharParams(profile.HeartLevel).Health,
            Shield = ConfigProvider.GetShieldParams(profile.ShieldLevel).ShieldValue,
            Bow = profile.CustomizationProfile.currentCustomization.bow,
            BowLevel = profile.BowLevel,
            BowParams = ConfigProvider.GetBowParams(profile.BowLevel),
            Arrows = [new(ArrowheadType.Empty, Level: 1, Amount: -1)],
            Flag = FlagPicture.CreateBlank(),
            FlagExpBonus = ConfigProvider.GetFlagParams(profile.FlagLevel).ExpBonus,
        };
        return ArcherFactory.CreateTarget(dummy, new BotSetup(BotBehaviorType.Dummy, level, ReplacesPlayer: false), DummyTemplate);
    }
}
