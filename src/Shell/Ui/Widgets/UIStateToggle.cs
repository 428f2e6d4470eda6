using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A round goal marker on a progress bar. Shows whether the goal has been reached and its reward collected. The coloured strip at the edge
/// indicates the reward's rarity.
/// </summary>
public sealed class UIStateToggle : UIScript
{
    public const float Size = 54;

    private readonly Painting disc;
    private readonly Label label;
    private GoalState state;
    private RarityType rarity;

    private UIStateToggle(PageMaker make, RectTransform parent)
    {
        disc = make.Paper.Paint(parent, "Goal", () => (state, rarity), Paint, "goal", overhang: 20);
        disc.Rect.SizeDelta = new(Size);
        label = make.Paper.Text(disc.Rect, "", 23, align: SKTextAlign.Center);
        label.Wraps = false;
        label.Rect.Stretch(left: 4, right: 4);
    }

    public static UIStateToggle Build(PageMaker make, RectTransform parent)
    {
        var toggle = new UIStateToggle(make, parent);
        return toggle.disc.Object.Add(toggle);
    }

    public void SetState(GoalState state)
    {
        this.state = state;
        label.Object.SetActive(state != GoalState.Taken);
    }

    public void SetText(string text) => label.Text = text;

    public void SetRarityColor(RarityType rarity) => this.rarity = rarity;

    private static void Paint(Paper p, Vector2 size, (GoalState State, RarityType Rarity) goal)
    {
        var middle = Shape.P(size.X / 2, size.Y / 2);
        SKColor? face = goal.State == GoalState.Reached ? Style.Gold : null;
        CardParts.Card(p, Shape.Disc(middle, size.X / 2), Rarity.Colors[Math.Max(0, (int)goal.Rarity)], 4, face);
        if (goal.State == GoalState.Taken) Icons.DrawFlat(p, Icon.Check, middle, 13, p.Ink);
    }
}

public enum GoalState
{
    NotReached = 0,

    /// <summary>The goal has been reached, but its reward hasn't been collected yet.</summary>
    Reached = 1,

    /// <summary>The reward has been collected.</summary>
    Taken = 2,
}
