using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>A disc that marks a goal on a bar: what is to be reached, that a reward waits there, or that it has been taken. Its strip tells the reward's rarity.</summary>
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

    private static void Paint(Paper p, Vector2 size, (GoalState State, RarityType Rarity) now)
    {
        var middle = Shape.P(size.X / 2, size.Y / 2);
        CardParts.Card(p, Shape.Disc(middle, size.X / 2), Rarity.Colors[Math.Max(0, (int)now.Rarity)], 4, now.State == GoalState.Reached ? Style.Gold : null);
        if (now.State == GoalState.Taken) Icons.Flat(p, Icon.Check, middle, 13, p.Ink);
    }
}

public enum GoalState
{
    NotReached = 0,

    /// <summary>Its reward has not been taken yet.</summary>
    Reached = 1,
    Taken = 2,
}
