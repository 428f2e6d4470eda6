namespace Kelthorn.Battle;

/// <summary>One shot in each turn.</summary>
public abstract class TurnInputMode : ArcherInputMode
{
    private bool active;

    protected TurnInputMode(ArcherInputController controller) : base(controller) => Archer.IsPlayer = true;

    /// <summary>Not before this game decides the turn: the other one wouldn't hear of what he does.</summary>
    public override bool IsActive => active && RoundController.I.IsMaster;

    public override void StartTurn()
    {
        active = true;
        Archer.OnTurnBegin();
    }

    public override void OnPostEffectEnd() => Body.PrepareArrow();

    public override void OnShot()
    {
        active = false;
        Archer.EndTurn(skipped: false);
        TurnController.I.OnShotDone();
        HideArrows();
        RoundUI.I.HideCurrentTimer();
    }

    /// <summary>The turn is over without a shot.</summary>
    protected void Skip()
    {
        active = false;
        Archer.SkipTurn();
        HideArrows();
    }

    private void HideArrows()
    {
        var panel = RoundUI.I.GetPlayerPanel(Archer);
        panel.HideArrows();
        panel.RefreshSelectedAmount();
    }
}
