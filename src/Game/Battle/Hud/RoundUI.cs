using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What lies over the battle: panels, wind, aim, texts. The battle says what happened; it shows it.</summary>
public sealed class RoundUI : SingleUIScript<RoundUI>
{
    /// <summary>Whose turn it shows.</summary>
    public Archer? CurrentArcher { get; private set; }

    private readonly Dictionary<Archer, PlayerPanel> panels = [];

    /// <param name="archersBySide">Left first.</param>
    public void Setup(Archer[][] archersBySide)
    {
        foreach (var archer in archersBySide.SelectMany(side => side)) panels[archer] = new SceneObject(archer.PlayerName, Transform).Add(new PlayerPanel());
    }

    public PlayerPanel GetPlayerPanel(Archer archer) => panels[archer];

    public void SetCurrentArcher(Archer archer) => CurrentArcher = archer;

    public void HideCurrentTimer() { }

    /// <summary>What shows aim and pull.</summary>
    public void HideAim() { }

    public void ShowTurnText() { }

    public void DrawFinal(Side winner, string info) { }

    protected override void Construct() { }

    protected override void Dispose() { }
}
