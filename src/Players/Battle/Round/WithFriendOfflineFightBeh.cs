using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A battle between two players on one computer. Both have the same equipment.</summary>
public sealed class WithFriendOfflineFightBeh(IRoundController round) : FightBeh(round)
{
    public override bool UsesTurnTimer => false;

    public override void Run()
    {
        BattleHandover.PendingGameMode = GameMode.WithFriendOffline;
        BattleHandover.EntryMode = MenuEntryMode.Tournament;
        ConfigureLevel();
        ConfigureArchers();
        PrepareRound(GlobalValues.DefaultWind, GlobalValues.DefaultGravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner) => SceneLoader.LoadScene(SceneId.Start);

    private static void ConfigureLevel()
    {
        if (LevelPick.GetFixedLevel(ProfileManager.Profile.NumOfPlayedBattles) is { } level)
        {
            LevelController.I.BuildLevelWithObstacles(SettingsProvider.GetLevelSettings().GetTutorDist(), level.Obstadcles, level.World);
        }
        else
        {
            LevelController.I.BuildLevelFromRoundData(LevelPick.ForFriends());
        }
        TurnController.I.SetStrategy(InputModeType.Simple);
    }

    private void ConfigureArchers()
    {
        string battle = Guid.NewGuid().ToString();
        bool isFirstOnLeft = Rnd.Chance(0.5f);
        var first = OwnStartData.Build(battle);
        var second = ChangeAppearance(OwnStartData.Build(battle, Localization.Get("lbl_second_player")));
        var (left, right) = isFirstOnLeft ? (first, second) : (second, first);
        Controllers = [[Create(left, Side.Left)], [Create(right, Side.Right)]];
        GetArchers();
    }

    private static ArcherController Create(PlayerStartSyncData data, Side side)
    {
        var location = new Location(side, 0);
        return ArcherFactory.CreateFromStartData(location, data with { Loc = location }, ArcherControllerKind.Input, new InputSetup(InputModeType.Simple));
    }

    /// <summary>Gives the second player different clothes and a different flag, to make the archers easy to tell apart.</summary>
    private static PlayerStartSyncData ChangeAppearance(PlayerStartSyncData data)
    {
        var look = (ArenaFriendSettings)SettingsProvider.GetOtherArenaSettings(GlobalValues.FriendOfflineArenaId);
        return data with
        {
            Customization = new() { bow = look.BowType, hat = look.HatType, glasses = look.GlassesType, beard = look.BeardType },
            FlagData = data.FlagData with { Texture = FlagPicture.Encode(FlagPicture.WithSticker(look.StickerType)) },
        };
    }
}
