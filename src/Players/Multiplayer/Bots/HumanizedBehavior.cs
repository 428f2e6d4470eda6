using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Makes a bot play like a human. The bot takes its time, aims with a slight wobble, and becomes more accurate after each miss.
/// </summary>
public sealed class HumanizedBehavior : BotBehavior, IDebugLogger
{
    private readonly BotShotPlanner planner;
    private BotAction? currentStep;
    private TaskInfo turnTask;

    public HumanizedBehavior(ArcherAIController controller) : base(controller) => planner = new(Archer, controller.Difficulty);

    /// <summary>Skill level of the bot, starting from 1. Higher levels play better.</summary>
    public int Difficulty => Controller.Difficulty;

    /// <summary>
    /// Whether the bot can act now. Its archer must be idle, with no status effects still being applied. The round must be running, with
    /// both players connected and this client authoritative.
    /// </summary>
    private bool CanAct => !IsPeerAway && RoundController.I is { IsMaster: true, IsEnded: false } && Archer.PostEffectActions == 0 && Body.IsReady;

    public override void Dispose() => Cancel();

    public override void StartTurn()
    {
        Archer.OnTurnBegin();
        Restart();
    }

    public override void OnOwnTurnBegin()
    {
        // While the opponent's client is authoritative, the ability would be used up without any effect.
        if (RoundController.I.IsMaster && !Archer.IsDead && Archer.Abilities.FirstOrDefault(static ability => ability is { IsNeeded: true }) is { } needed)
            Archer.UseAbility(needed);
    }

    public override void OnPostEffectEnd()
    {
        this.LogDebug($"OnPostEffectEnd --  {TimeManager.Now}");
        Body.PrepareArrow();
    }

    public override void OnOwnTurnEnd()
    {
        Archer.SkipTurn();
        Cancel();
    }

    public override void Pause() => currentStep?.Pause();

    public override void Resume() => currentStep?.Resume();

    public override void Stop()
    {
        currentStep?.Stop();
        turnTask.Stop();
    }

    public override void Restart()
    {
        Cancel();
        turnTask = Tasks.StartAsync(PlayTurn());
    }

    public override void Cancel()
    {
        Stop();
        currentStep = null;
    }

    private IEnumerator PlayTurn()
    {
        this.LogDebug("HumanizedBehavior Execute");
        while (!CanAct) yield return null;

        var steps = planner.Plan();
        this.LogDebug($"HumanizedBehavior Actions {steps.Count}");

        foreach (var next in steps)
        {
            while (!CanAct) yield return null;
            currentStep = next;
            currentStep.Begin();
            while (!currentStep.IsDone || !CanAct) yield return null;
        }

        this.LogDebug("HumanizedBehavior End");
    }
}
