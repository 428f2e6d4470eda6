using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// A place for things at 1920 x 1080 in which two players stand face to face. Where the window is too narrow for both, they move towards each other.
/// </summary>
internal sealed class DuelFrame : Component
{
    /// <summary>What has to be seen of the left side begins here, and what stands beside a player keeps this distance from him and from the window's edge.</summary>
    private const float Edge = 110, Gap = 80, Margin = 36, Widest = 1148;

    /// <summary>Each is 1920 by 1080, as the drawing is; they differ only in narrow windows.</summary>
    public required RectTransform Left { get; init; }

    public required RectTransform Right { get; init; }

    /// <summary>All that is free beside the left player.</summary>
    public required RectTransform Beside { get; init; }

    /// <summary>What both flags leave free.</summary>
    public required RectTransform Between { get; init; }

    public static DuelFrame Build(RectTransform page, string name)
    {
        var place = new SceneObject(name, page);
        place.Add<PaperFrame>();
        RectTransform left = AddSide("Left"), right = AddSide("Right"), beside = AddSide("Beside"), between = AddSide("Between");
        return place.Add(new DuelFrame { Left = left, Right = right, Beside = beside, Between = between });

        RectTransform AddSide(string side) => new SceneObject(side, place.Rect).Rect.Place(0, 0, Style.W, Style.H);
    }

    protected override void OnCreated()
    {
        if (Object.Rect.Parent is not RectTransform page) return;
        void Fit() => Arrange(page.Width / PaperBackground.ScaleIn(page.Size) / 2);
        Listen(() => page.SizeChanged += Fit, () => page.SizeChanged -= Fit);
        Fit();
    }

    /// <param name="seen">Half the width of the drawing that the window shows.</param>
    private void Arrange(float seen)
    {
        float inwards = MathF.Max(0, Style.W / 2 - Edge - seen);
        Left.AnchoredPosition = new(inwards, 0);
        Right.AnchoredPosition = new(-inwards, 0);
        float flagEnd = DuelParts.Left + DuelParts.Wide / 2 + inwards;
        Between.Place(flagEnd, 0, Style.W - 2 * flagEnd, Style.H);
        Beside.Place(flagEnd + Gap, 0, MathF.Min(Widest, Style.W / 2 + seen - Margin - flagEnd - Gap), Style.H);
    }
}
