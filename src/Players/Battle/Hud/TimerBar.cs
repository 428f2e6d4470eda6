using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>The disc between the panels: whose turn it is, and how much of its time is left.</summary>
public sealed class TimerBar : Script
{
    private const float Size = 2 * Hud.TimeRadius;

    /// <summary>Seconds in which the disc hops at each, and how high.</summary>
    private const int LastSeconds = 5;

    private const float Hop = 7, HopTime = 0.25f;

    /// <summary>Above popups, below what covers a change of scene.</summary>
    private const int OrderAbovePopups = OverlayPopupController.Order + 1;

    private readonly PaperControls make;
    private readonly Canvas layer;
    private readonly Label seconds;
    private readonly Painting pointer;
    private Side side;
    private Team? team;
    private float part = 1;
    private int secondsLeft = -1;
    private bool isShown, isPaused;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="disc">Its rectangle.</param>
    public TimerBar(PaperControls make, RectTransform disc)
    {
        this.make = make;
        disc.SizeDelta = new(Size);
        layer = disc.Object.Add(new Canvas { SortingOrder = OrderAbovePopups });
        make.Paint(disc, "Disc", () => team, static (p, s, team) => Hud.TimeDisc(p, s.X / 2, s.Y / 2, team?.Color ?? p.World.Tone(3.4f)), overhang: 30).Rect.Stretch();
        new SceneObject("Ring", disc).Add(new Sketch { Drawer = DrawRing }).Rect.Stretch();
        pointer = make.Paint(disc, "Pointer", () => side, DrawPointer);
        pointer.Rect.SizeDelta = new(40);
        pointer.Enabled = false;
        seconds = make.Text(disc, "", 40, align: SKTextAlign.Center);
        seconds.Rect.Stretch();
    }

    /// <summary>His turn comes.</summary>
    public void SetShooter(Archer archer)
    {
        (team, side, part) = (archer.Team, archer.Side, 1);
        pointer.Enabled = !isShown;
    }

    /// <summary>Time runs. In a mode without a clock nothing does.</summary>
    public void Show()
    {
        if (!RoundController.I.UsesTurnTimer) return;
        isShown = true;
        pointer.Enabled = false;
        SetAbovePopups(isPaused);
    }

    public void Hide()
    {
        if (!isShown) return;
        isShown = false;
        SetAbovePopups(isPaused);
        (part, secondsLeft, seconds.Text) = (0, -1, "");
    }

    /// <summary>While it counts, one sees it sharp over the blurred page behind popups. Its pointer alone would look like a way back.</summary>
    public void SetAbovePopups(bool isPaused)
    {
        this.isPaused = isPaused;
        layer.HasOwnSorting = isPaused && isShown;
    }

    protected override void OnFrame()
    {
        if (!isShown) return;
        part = TurnController.I.TurnTimeLeft.Saturate();
        int left = (int)MathF.Ceiling(part * TurnTimer.TurnDuration);
        if (left == secondsLeft) return;
        secondsLeft = left;
        seconds.Text = $"{left}";
        if (left is > 0 and <= LastSeconds) StartHop();
    }

    private void StartHop()
    {
        var disc = Object.Rect;
        this.Tween(0, MathF.PI, HopTime, t => disc.AnchoredPosition = new(0, Hop * MathF.Sin(t)), Ease.Linear);
    }

    private void DrawRing(SKCanvas canvas, Vector2 size)
    {
        if (team is null || part <= 0) return;
        using var paper = new Paper(canvas, make.World);
        Hud.TimeRing(paper, size.X / 2, size.Y / 2, part, team);
    }

    private static void DrawPointer(Paper p, Vector2 size, Side side) =>
        Icons.Flat(p, side == Side.Left ? Icon.Back : Icon.Next, new(size.X / 2, size.Y / 2), size.X * 0.4f, p.Ink);
}
