namespace Kelthorn.Battle;

/// <summary>Base class for input modes with one shot per turn.</summary>
public abstract class TurnInputMode : ArcherInputMode
{
    private bool isTurnActive;

    protected TurnInputMode(ArcherInputController controller) : base(controller) => Archer.IsPlayer = true;

    /// <summary>
    /// Whether the player may aim and shoot. Only true once the camera has reached the archer, because arrows can't fly before that, and
    /// while this client is authoritative. Otherwise, the player's actions wouldn't reach the opponent's client.
    /// </summary>
    public override bool IsActive => isTurnActive && !TurnControllerSlave.I.IsSwitching && RoundController.I.IsMaster;

    public override void StartTurn()
    {
        isTurnActive = true;
        Archer.OnTurnBegin();
    }

    public override void OnPostEffectEnd() => Body.PrepareArrow();

    public override void OnShot()
    {
        isTurnActive = false;
        Archer.EndTurn(skipped: false);
        TurnController.I.OnShotDone();
        HideArrows();
        RoundUI.I.HideCurrentTimer();
    }

    /// <summary>Ends the turn without a shot.</summary>
    protected void Skip()
    {
        isTurnActive = false;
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
