using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

// Handlers for the battle's events.
public sealed partial class RoundUI
{
    private const float TurnTextDelay = 1;

    private void ListenToBattle()
    {
        PlayTerms.I.WindChanged += OnWindChanged;
        RoundCamera.I.Behavior.ShowingAim += OnSpaceClick;

        var turns = TurnController.I;
        turns.ShooterFramed += OnShooterFramed;
        turns.ShotDone += HideCurrentTimer;
        turns.TurnTimedOut += OnTurnTimedOut;
        turns.ResultKnown += DrawFinal;

        Listen(() => RoundController.RoundStarted += ShowTurnText, () => RoundController.RoundStarted -= ShowTurnText);
        Listen(() => PostEffect.Added += OnEffectAdded, () => PostEffect.Added -= OnEffectAdded);
        Listen(() => PostEffect.TurnsReduced += OnEffectTurnsReduced, () => PostEffect.TurnsReduced -= OnEffectTurnsReduced);
        Listen(() => PostEffect.Removed += OnEffectRemoved, () => PostEffect.Removed -= OnEffectRemoved);
    }

    private void OnWindChanged(float strength, float sign) => wind.SetWind(strength, (int)sign);

    /// <summary>Shows who shoots first, unless the opponent has already left.</summary>
    private void ShowTurnText() => RunDelayed(TurnTextDelay, () =>
    {
        if (!RoundController.I.IsEnded) turnText.ShowFirst();
    });

    private void OnShooterFramed(Archer archer)
    {
        if (CurrentPanel is { } former) former.IsCurrent = false;
        CurrentArcher = archer;
        CurrentPanel!.IsCurrent = true;
        timer.SetShooter(archer);
    }

    private void OnTurnTimedOut(Location shooter)
    {
        var archer = RoundController.I.GetArcherByLocation(shooter);
        GetPlayerPanel(archer).HideTimer();
        HideAim();
        bool isLast = archer is { IsPlayer: true, SkippedTurns: TurnTimer.MaxSkippedTurns - 1 }; // this turn has already been counted
        turnText.Show("turn_over", archer.Team, isLast ? "turn_over_last" : null);
    }

    private void DrawFinal(Side winner, string info)
    {
        GameLogger.Log($"DrawFinal winner: {winner}", LogChannel.Matchmaking);
        settings?.Hide();
        complaints?.Hide();
        turnText.Hide();
        HideAim();
        CurrentPanel?.HideArrows();
        finalText.Show(winner, info);
    }

    private void OnEffectAdded(PostEffect effect)
    {
        if (effect is SwampPostEffect) PostBar.ShowSwampPoison();
        var info = effect.Info;
        GetPlayerPanel(effect.Archer).AddEffectIcon(effect.SourceType, info.Icon, info.Value, info.Text, info.TurnsLeft);
    }

    private void OnEffectTurnsReduced(PostEffect effect) => GetPlayerPanel(effect.Archer).UpdateEffectIcon(effect.SourceType, effect.TurnsLeft);

    private void OnEffectRemoved(PostEffect effect)
    {
        if (effect is SwampPostEffect) PostBar.HideSwampPoison();
        GetPlayerPanel(effect.Archer).RemoveEffectIcon(effect.SourceType);
    }
}
