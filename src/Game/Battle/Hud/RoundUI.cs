using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What lies over the battle: panels, wind, aim, texts. The battle says what happened; it shows it.</summary>
public sealed class RoundUI : SingleUIScript<RoundUI>
{
    private readonly Dictionary<Archer, PlayerPanel> panels = [];

    /// <summary>Whose turn it shows; nobody before the first.</summary>
    public Archer? CurrentArcher { get; private set; }

    /// <summary>Whether the way of the last shot is shown to who aims.</summary>
    public bool ShowTrackDots { get; set; } = true;

    /// <param name="archersBySide">Left first.</param>
    public void Setup(Archer[][] archersBySide)
    {
        foreach (var archer in archersBySide.SelectMany(static side => side)) panels[archer] = new SceneObject("Player panel", Transform).Add<PlayerPanel>();
    }

    public PlayerPanel GetPlayerPanel(Archer archer) => panels[archer];

    public void SetCurrentArcher(Archer archer) => CurrentArcher = archer;

    public void HideCurrentTimer() { }

    /// <summary>A finger has been put down to aim.</summary>
    /// <param name="at">Pixels, y up.</param>
    public void ShowDragStart(Vector2 at) { }

    /// <param name="start">Where the finger was put down, in pixels.</param>
    /// <param name="current">Where it is.</param>
    /// <param name="pull">0 to 1.</param>
    /// <param name="dragLeft">It went to the left first.</param>
    public void DrawDrag(Vector2 start, Vector2 current, float pull, bool dragLeft) { }

    /// <summary>Where the arrow would fly.</summary>
    /// <param name="track">As it is aimed now.</param>
    /// <param name="side">Where the archer stands.</param>
    /// <param name="count">Of dots.</param>
    /// <param name="shown">Whether there would be a shot.</param>
    public void DrawAimDots(ShotTrack track, Side side, int count, bool shown) { }

    /// <summary>Where the last arrow flew.</summary>
    public void DrawTrackDots(ShotTrack track, Side side, int count) { }

    /// <summary>What shows aim and pull.</summary>
    public void HideAim() { }

    public void ClearAimDots() { }

    /// <summary>The player has touched the battle itself: what he had opened closes.</summary>
    public void OnSpaceClick() { }

    public void ShowTurnText() { }

    public void DrawFinal(Side winner, string info) { }

    protected override void Construct() { }

    protected override void Dispose() { }
}
