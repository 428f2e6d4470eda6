namespace Kelthorn.Battle;

/// <summary>Base class for input modes in which the player has one shot per turn.</summary>
public abstract class TurnInputMode : ArcherInputMode
{
    private bool active;

    protected TurnInputMode(ArcherInputController controller) : base(controller) => Archer.IsPlayer = true;

    /// <summary>
    /// Whether the player may aim and shoot. Only true while this game is authoritative, because the opponent's game wouldn't receive the
    /// player's actions otherwise.
    /// </summary>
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

    /// <summary>Ends the turn without a shot.</summary>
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
