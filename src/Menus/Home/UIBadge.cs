using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Gold dot on a button or tab that leads to a new item or an affordable upgrade. The <see cref="BadgesManager"/> shows and hides it.
/// </summary>
public sealed class UIBadge : UIScript
{
    private const float Size = 26, Inset = 8;

    private readonly SceneObject mark;

    private UIBadge(BadgeType type, SceneObject mark) => (Type, this.mark) = (type, mark);

    public BadgeType Type { get; }

    public bool IsShown => mark.ActiveSelf;

    /// <summary>Adds a badge to the top right corner of an element, or to the top left corner if <paramref name="corner"/> is 0.</summary>
    public static UIBadge Build(PageMaker make, RectTransform target, BadgeType type, int corner = 1)
    {
        var mark = AddDot(make, target, corner);
        mark.Object.SetActive(false);
        return target.Object.Add(new UIBadge(type, mark.Object));
    }

    /// <summary>
    /// Adds only the gold dot, for callers that show and hide it themselves. A <paramref name="corner"/> of 0 places it at the top left, 1
    /// at the top right.
    /// </summary>
    public static Painting AddDot(PageMaker make, RectTransform target, int corner = 1)
    {
        var mark = make.Paper.Paint(target, "New", Draw, "news", overhang: 0);
        mark.Rect.SizeDelta = new(Size);
        mark.Rect.Anchor(corner, 1).AnchoredPosition = new(Inset * (1 - 2 * corner), -Inset);
        mark.Object.Add(new LayoutElement { IsIgnored = true });
        return mark;
    }

    public static void Draw(Paper p, Vector2 size) => p.Fill(Style.Gold, Shape.Disc(Shape.P(size.X / 2, size.Y / 2), size.X / 2));

    public void Show(bool isVisible) => mark.SetActive(isVisible);

    protected override void OnCreated() => BadgesManager.I.Register(this);

    protected override void OnDestroyed()
    {
        if (BadgesManager.Exists) BadgesManager.I.Unregister(this);
    }
}
