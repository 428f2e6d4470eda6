using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>A gold mark on the upper edge of what leads to something new, or to an upgrade that the player can pay. The <see cref="BadgesManager"/> says when.</summary>
public sealed class UIBadge : UIScript
{
    private const float Size = 26, Inset = 8;

    private readonly SceneObject mark;

    private UIBadge(BadgeType type, SceneObject mark) => (Type, this.mark) = (type, mark);

    public BadgeType Type { get; }

    public bool IsShown => mark.ActiveSelf;

    /// <param name="on">What it marks.</param>
    /// <param name="corner">0 at the left, 1 at the right.</param>
    public static UIBadge Build(PageMaker make, RectTransform on, BadgeType type, int corner = 1)
    {
        var mark = AddMark(make, on, corner);
        mark.Object.SetActive(false);
        return on.Object.Add(new UIBadge(type, mark.Object));
    }

    /// <summary>The mark alone, for whoever knows himself when it shows.</summary>
    public static Painting AddMark(PageMaker make, RectTransform on, int corner = 1)
    {
        var mark = make.Paper.Paint(on, "New", Draw, "news", overhang: 0);
        mark.Rect.SizeDelta = new(Size);
        mark.Rect.Anchor(corner, 1).AnchoredPosition = new(Inset * (1 - 2 * corner), -Inset);
        mark.Object.Add(new LayoutElement { IsIgnored = true });
        return mark;
    }

    public static void Draw(Paper p, Vector2 size) => p.Fill(Style.Gold, Shape.Disc(Shape.P(size.X / 2, size.Y / 2), size.X / 2));

    public void Show(bool on) => mark.SetActive(on);

    protected override void OnCreated() => BadgesManager.I.Register(this);

    protected override void OnDestroyed()
    {
        if (BadgesManager.Exists) BadgesManager.I.Forget(this);
    }
}
