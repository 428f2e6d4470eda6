using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Layout for pages that show two players facing each other. Positions are relative to the page's 1920 x 1080 background. If the window is
/// too narrow for both players, they move closer together.
/// </summary>
internal sealed class DuelFrame : Component
{
    /// <summary>
    /// Maximum width that a narrow window can crop from the outer edge of each player's area, in canvas units. In even narrower windows,
    /// the areas move inwards.
    /// </summary>
    private const float MaxHiddenWidth = 110;

    /// <summary>Gap between the left player's flag and the battle result, in canvas units.</summary>
    private const float Gap = 80;

    /// <summary>Minimum gap between the battle result and the edge of the window, in canvas units.</summary>
    private const float Margin = 36;

    /// <summary>Maximum width of the area for the battle result, in canvas units.</summary>
    private const float MaxResultWidth = 1148;

    /// <summary>Area for the left player, as large as the background. Moves to the right in narrow windows.</summary>
    public required RectTransform Left { get; init; }

    /// <summary>Area for the right player, as large as the background. Moves to the left in narrow windows.</summary>
    public required RectTransform Right { get; init; }

    /// <summary>
    /// Area for the battle result, to the right of the left player's flag. Used after a battle, when the right player is hidden.
    /// </summary>
    public required RectTransform ResultArea { get; init; }

    /// <summary>Area between the players' flags.</summary>
    public required RectTransform CentreArea { get; init; }

    public static DuelFrame Build(RectTransform page, string name)
    {
        var place = new SceneObject(name, page);
        place.Add<PaperFrame>();
        var left = AddSide("Left");
        var right = AddSide("Right");
        var beside = AddSide("Beside");
        var between = AddSide("Between");
        return place.Add(new DuelFrame { Left = left, Right = right, ResultArea = beside, CentreArea = between });

        RectTransform AddSide(string side) => new SceneObject(side, place.Rect).Rect.Place(0, 0, Style.W, Style.H);
    }

    protected override void OnCreated()
    {
        if (Object.Rect.Parent is not RectTransform page) return;
        void Fit() => Arrange(page.Width / PaperBackground.GetScale(page.Size) / 2);
        Listen(() => page.SizeChanged += Fit, () => page.SizeChanged -= Fit);
        Fit();
    }

    /// <summary>Adapts the positions and sizes of all areas to the window.</summary>
    /// <param name="visibleHalfWidth">Half the visible width of the background, in canvas units.</param>
    private void Arrange(float visibleHalfWidth)
    {
        float inwards = MathF.Max(0, Style.W / 2 - MaxHiddenWidth - visibleHalfWidth);
        Left.AnchoredPosition = new(inwards, 0);
        Right.AnchoredPosition = new(-inwards, 0);

        float flagEnd = DuelParts.LeftX + DuelParts.FlagWidth / 2 + inwards;
        CentreArea.Place(flagEnd, 0, Style.W - 2 * flagEnd, Style.H);
        ResultArea.Place(flagEnd + Gap, 0, MathF.Min(MaxResultWidth, Style.W / 2 + visibleHalfWidth - Margin - flagEnd - Gap), Style.H);
    }
}
