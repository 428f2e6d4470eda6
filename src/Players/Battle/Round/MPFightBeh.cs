using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// A duel against a random online opponent. If the connection to the opponent's client is lost, a bot takes over the opponent's archer and
/// the battle continues.
/// </summary>
public sealed class MPFightBeh : OnlineFightBeh, IDebugLogger
{
    public MPFightBeh(IRoundController round) : base(round) => BattleLedger.SettleWhenDecided();

    public override bool IsVersusBattle => true;

    private static RoundController Battle => RoundController.I;

    protected override void ShowOutcome(Archer? winner) => BattleLedger.ShowResult(winner);

    protected override void OnBegin() => Session.ChargeBet();

    /// <summary>
    /// Makes the player win if the opponent gives up. If the opponent leaves before the battle has begun, a bot replaces them.
    /// </summary>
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
        Session.State = ConnectionState.Connected;
        Session.ReplacedByBot = true;
        Session.UnsubscribeTurnEvents();
        NetworkFacade.SignOut();
        MsgRouter.DisposeRoom();

        if (!IsSceneReady)
        {
            if (!Session.OpponentDataReceived)
                throw new InvalidOperationException("There is no opponent for the bot to replace.");
            CreateRandomLevel();
            PlaceArchers();
        }
        Battle.LogBattleEvent(AnalyticsEventType.OpponentDisconnected);
        Battle.LogBattleEvent(AnalyticsEventType.OpponentReplacedByBot);

        var next = new SPFightBeh(Round);
        HandOver(next);
        Battle.FightBeh = next;

        var archer = Battle.GetArcher(OpponentSide, 0);
        int botLevel = SettingsProvider.GetMatchMakingSettings().GetRandomBotLevel(ProfileManager.Profile);
        next.ReplaceController(archer, new(BotBehaviorType.Humanized, botLevel, ReplacesPlayer: true));

        if (Battle.IsStarted)
        {
            ContinueTurn(archer, (ArcherAIController)Battle.GetArcherController(archer.Location));
        }
        else
        {
            Round.Begin(isMaster: true);
            Session.ChargeBet();
            TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        }
    }

    /// <summary>Continues the current turn with the bot. If the opponent's client was authoritative, this client takes over.</summary>
    /// <param name="opponent">The opponent's archer.</param>
    /// <param name="bot">The bot that now controls the opponent's archer.</param>
    private static void ContinueTurn(Archer opponent, ArcherAIController bot)
    {
        bool wasMaster = Battle.IsMaster;
        Battle.SwitchMasterRole(true);
        Battle.ResumeTime();
        foreach (var arrow in MissileCounter.I.GetArrows()) arrow.EnsureHitDetector();

        var turn = TurnControllerSlave.I;
        bool isOpponentsTurn = turn.CurrentLocation == opponent.Location;

        if (Battle.IsEnded)
        {
            if (!wasMaster) turn.OnFinal(Battle.WinnerSide, "", showText: true);
        }
        else if (!wasMaster && TurnController.I.TurnCount == 0)
        {
            TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        }
        else if (isOpponentsTurn)
        {
            ShotTimerController.I.StartShotTimer();
            if (wasMaster || (!opponent.HasHadTurn && !Session.SwitchPending)) bot.RestartBot();
            else TurnController.I.OnShotDone();
        }
        else if (!wasMaster) BeginOwnTurn(turn);
    }

    /// <summary>Starts the player's turn immediately, without waiting for the camera to reach their archer.</summary>
    private static void BeginOwnTurn(TurnControllerSlave turn)
    {
        if (!turn.IsShown) turn.OnArcherShown();
        ActorsCounter.I.ResetCount();
        ShotTimerController.I.ResetShotTimer();
        turn.OnCamFinishMoving();
    }
}
