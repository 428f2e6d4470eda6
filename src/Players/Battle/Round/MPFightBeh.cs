using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Against somebody whom the search has found. If his game is lost a bot moves his archer, and the battle goes on.</summary>
public sealed class MPFightBeh : OnlineFightBeh, IDebugLogger
{
    public MPFightBeh(IRoundController round) : base(round) => BattleLedger.SettleWhenDecided();

    public override bool IsVersusBattle => true;

    private static RoundController Battle => RoundController.I;

    protected override void ShowOutcome(Archer? winner) => BattleLedger.ShowResult(winner);

    protected override void OnBegin() => Session.ChargeBet();

    /// <summary>Who gives up has lost; before the beginning there is nothing to lose, but a battle to play.</summary>
    protected override void OnParticipantLeft()
    {
        if (Battle.IsStarted) Battle.OnParticipantLeft();
        else ReplaceOpponentByBot();
    }

    protected override void OnRealtimeDisconnect() => ReplaceOpponentByBot();

    private void ReplaceOpponentByBot()
    {
        this.LogDebug($"MPFightBeh:: ReplaceOpponentByBot {OpponentSide}");
        StopWaiting();
        Session.SetBot();
        (Session.State, Session.ReplacedByBot) = (ConnectionState.Connected, true);
        Session.UnsubscribeTurnEvents();
        NetworkFacade.SignOut();
        MsgRouter.DisposeRoom();
        if (!IsSceneReady)
        {
            if (!Session.OpponentDataReceived) throw new InvalidOperationException("There is nobody to replace.");
            DrawLevel();
            PlaceArchers();
        }
        Battle.LogBattleEvent(AnalyticsEventType.OpponentDisconnected);
        Battle.LogBattleEvent(AnalyticsEventType.OpponentReplacedByBot);

        var next = new SPFightBeh(Round);
        HandOver(next);
        Battle.FightBeh = next;
        var archer = Battle.GetArcher(OpponentSide, 0);
        next.ReplaceController(archer, new(BotBehaviorType.Humanized, SettingsProvider.GetMatchMakingSettings().GetRandomBotLevel(ProfileManager.Profile), ReplacesPlayer: true));
        if (Battle.IsStarted) GoOn(archer, (ArcherAIController)Battle.GetArcherController(archer.Location));
        else
        {
            Round.Begin(isMaster: true);
            Session.ChargeBet();
            TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        }
    }

    /// <summary>In the middle of a turn this game takes over what the other one has decided so far.</summary>
    private static void GoOn(Archer opponent, ArcherAIController bot)
    {
        bool wasMaster = Battle.IsMaster;
        Battle.SwitchMasterRole(true);
        Battle.ResumeTime();
        foreach (var arrow in MissileCounter.I.GetArrows()) arrow.EnsureHitDetector();
        var turn = TurnControllerSlave.I;
        bool isHisTurn = turn.CurrentLocation == opponent.Location;
        if (Battle.IsEnded)
        {
            if (!wasMaster) turn.OnFinal(Battle.WinnerSide, "", showText: true);
        }
        else if (!wasMaster && TurnController.I.TurnCount == 0) TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        else if (isHisTurn)
        {
            ShotTimerController.I.StartShotTimer();
            if (wasMaster || (!opponent.HasHadTurn && !Session.SwitchPending)) bot.RestartBot();
            else TurnController.I.OnShotDone();
        }
        else if (!wasMaster) BeginOwnTurn(turn);
    }

    /// <summary>The camera was on its way to the player.</summary>
    private static void BeginOwnTurn(TurnControllerSlave turn)
    {
        if (!turn.IsShown) turn.OnArcherShown();
        ActorsCounter.I.ResetCount();
        ShotTimerController.I.ResetShotTimer();
        turn.OnCamFinishMoving();
    }
}
