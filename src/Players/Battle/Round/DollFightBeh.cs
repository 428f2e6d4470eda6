using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Battle;

/// <summary>A tutorial battle against the training dummy. Its settings depend on the player's current tutorial step.</summary>
public sealed class DollFightBeh(IRoundController round) : FightBeh(round)
{
    private const string DummyTemplate = "ArcherDummy";

    /// <summary>Health of the training dummy. The dummy survives one plain arrow, so the player has to hit it twice.</summary>
    private const float DummyHealth = 20;

    /// <summary>Strength of the headwind after the player's first shot, on a scale from 0 to 5.</summary>
    private const float WindStrength = 5;

    /// <summary>Whether turns have a time limit. False in a new player's first battle.</summary>
    public override bool UsesTurnTimer => ProfileManager.Profile.CurrentTutorStep != 0;

    public override void Run()
    {
        var settings = ConfigProvider.GetTutorialRoundParams(ProfileManager.Profile.CurrentTutorStep + 1);
        LevelController.I.BuildLevel(settings.Dist, settings.Obstacles, settings.Back);
        TurnController.I.SetStrategy(InputModeType.Doll);
        Controllers =
        [
            [.. settings.Left.Select((player, i) => CreatePlayer(player, new(Side.Left, i)))],
            [CreateDummy(new(Side.Right, 0), settings.BotLevel)],
        ];
        GetArchers();
        PrepareRound(settings.Wind, settings.Gravity, FightState.Fighting);

        var turns = TurnController.I;
        turns.Listen(() => turns.ArcherShown += StartWind, () => turns.ArcherShown -= StartWind);
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner) => GameFlow.RunTutorialStep();

    private static void StartWind(Location shooter)
    {
        if (TurnController.I.TurnCount > 0) PlayTerms.ForceWind(WindStrength, sign: -1);
    }

    private static ArcherController CreatePlayer(TestPlayerParams player, Location location)
    {
        var archer = new ArcherSetup
        {
            Name = Localization.Get("lbl_you"),
            Location = location,
            Health = ConfigProvider.GetCharParams(player.HeartLevel).Health,
            Shield = ConfigProvider.GetShieldParams(player.ShieldLevel).ShieldValue,
            Bow = ProfileManager.Profile.CustomizationProfile.currentCustomization.bow,
            BowLevel = player.BowLevel,
            BowParams = ConfigProvider.GetBowParams(player.BowLevel),
            Look = new(player.Hat, GlassesType.NoGlasses, BeardType.NoBeard),
            Arrows = player.Arrowheads,
            Flag = FlagPicture.CreateBlank(),
            FlagExpBonus = ConfigProvider.GetFlagParams(1).ExpBonus,
        };
        return ArcherFactory.CreateArcher(archer, ArcherControllerKind.Input, new InputSetup(InputModeType.Simple));
    }

    private static ArcherController CreateDummy(Location location, int level)
    {
        var dummy = new ArcherSetup
        {
            Name = Localization.Get("lbl_doll"),
            Location = location,
            Health = DummyHealth,
            Shield = 0,
            ShieldSize = ShieldSize.None,
            BowLevel = 1,
            Arrows = [new(ArrowheadType.Empty, Level: 1, Amount: -1)],
            Flag = FlagPicture.CreateBlank(),
            FlagExpBonus = 0,
        };
        return ArcherFactory.CreateTarget(dummy, new BotSetup(BotBehaviorType.Dummy, level, ReplacesPlayer: false), DummyTemplate);
    }
}
