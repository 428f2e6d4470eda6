using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What lies over the battle: panels, wind, aim, texts. The battle says what happened; it shows it.</summary>
public sealed class RoundUI : SingleUIScript<RoundUI>
{
    /// <summary>Whose turn it shows.</summary>
    public Archer? CurrentArcher { get; private set; }

    /// <param name="archersBySide">Left first.</param>
    public void Setup(Archer[][] archersBySide) { }

    public PlayerPanel GetPlayerPanel(Archer archer) => throw new NotImplementedException();

    public void SetCurrentArcher(Archer archer) => CurrentArcher = archer;

    public void HideCurrentTimer() { }

    /// <summary>What shows aim and pull.</summary>
    public void HideAim() { }

    public void ShowTurnText() { }

    public void DrawFinal(Side winner, string info) { }

    protected override void Construct() { }

    protected override void Dispose() { }
}
