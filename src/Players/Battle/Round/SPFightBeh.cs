using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

/// <summary>A duel against a bot. Looks and counts like an online duel, but runs entirely on this client.</summary>
public sealed class SPFightBeh : FightBeh, IMatchmakingLogger
{
    private readonly bool isFirstDuel = FirstDuel.IsPending;
    private byte localSide;

    /// <summary>
    /// Creates the game mode for a new duel against a bot, or for the rest of an online duel in which a bot has replaced the opponent.
    /// </summary>
    public SPFightBeh(IRoundController round) : base(round)
    {
        RoundController.I.Listen(static () => DResolver.TotalDisconnect += OnTotalDisconnect, static () => DResolver.TotalDisconnect -= OnTotalDisconnect);
        BattleLedger.SettleWhenDecided();
    }

    public override bool UsesTurnTimer => true;

    public override bool IsVersusBattle => true;

    private static MultiplayerStuff Session => MultiplayerStuff.I;

    public override void Run()
    {
        this.LogMatchmaking("SPFight Beh");
        localSide = MatchmakingManager.PlayerSide;
        ConfigureLevel();
        ConfigurePlayer();
        ConfigureBot();
        GetArchers();
        PrepareRound(isFirstDuel ? FirstDuel.Wind : GlobalValues.DefaultWind, GlobalValues.DefaultGravity, FightState.Fighting);
        StartBattle();
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner)
    {
        BattleLedger.ShowResult(winner);
        SceneLoader.LoadScene(SceneId.Start);
    }

    /// <summary>Called when this client has been suspended for too long. The player loses the battle.</summary>
    private static void OnTotalDisconnect() => RoundController.I.OnDisconnect();

    private void ConfigureLevel()
    {
        if (LevelPick.GetFixedLevel(isFirstDuel ? 0 : ProfileManager.Profile.NumOfPlayedBattles) is { } level)
        {
            LevelController.I.BuildLevelWithObstacles(SettingsProvider.GetLevelSettings().GetTutorDist(), level.Obstadcles, level.World);
        }
        else
        {
            LevelController.I.BuildLevelFromRoundData(LevelPick.ForOpponents(Session.GetPlayerData(0), Session.GetPlayerData(1), Session.StrengthIndex));
        }
        TurnController.I.SetStrategy(InputModeType.Simple);
    }

    private void ConfigurePlayer()
    {
        var location = new Location((Side)localSide, 0);
        var data = Session.GetPlayerData(localSide) with { Loc = location };
        Controllers[localSide] = [ArcherFactory.CreateFromStartData(location, data, ArcherControllerKind.Input, new InputSetup(InputModeType.Simple))];
        Session.OwnLocation = location;
    }

    private void ConfigureBot()
    {
        var data = Session.GetPlayerData((byte)(1 - localSide));
        data = data with { FlagData = data.FlagData with { Texture = DefaultFlagImage.GetFlagBytes() } };
        var setup = new BotSetup(BotBehaviorType.Humanized, PendingBattleMode.Argument as int? ?? 1, ReplacesPlayer: false);
        var opponent = ArcherFactory.CreateSetup(data.Loc, data);
        Controllers[(int)data.Loc.Side] = [ArcherFactory.CreateArcher(isFirstDuel ? FirstDuel.Weaken(opponent) : opponent, ArcherControllerKind.AI, setup)];
    }

    private void StartBattle()
    {
        Session.ChargeBet();
        Tasks.RunDelayed(Rnd.Random(GlobalValues.BotRoundStartDelay), BeginTurns);
    }

    private void BeginTurns()
    {
        if (RoundController.I.IsEnded) return;
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
    }
}
