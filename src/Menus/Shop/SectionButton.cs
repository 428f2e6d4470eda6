using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Tab that scrolls the shop to one of its sections. The tab of the current section is highlighted.</summary>
internal sealed class SectionButton : UIScript
{
    private const float Height = 52, PaddingX = 22, CornerRadius = 18;

    /// <summary>How far the touch area extends above and below the tab, in canvas units.</summary>
    private const float ExtraTouchHeight = 10;

    private const float MarkInset = 12, MarkSize = 16;

    private readonly PaperWorld world;
    private readonly Button button;
    private readonly Label name;
    private readonly SceneObject mark;
    private bool isMarked;

    private SectionButton(PaperWorld world, Button button, Label name, SceneObject mark) =>
        (this.world, this.button, this.name, this.mark) = (world, button, name, mark);

    public event Action Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    /// <summary>Whether the tab is highlighted because its section is the current one.</summary>
    public bool IsLit { get; private set; }

    public static SectionButton Build(PageMaker make, RectTransform row, string key)
    {
        SectionButton? tab = null;
        var button = new Button();
        var card = make.Paper.Paint(row, key, () => (tab!.IsLit, IsHovered: button.State != ControlState.Rest), static (p, s, now) =>
        {
            if (now.IsLit) p.Fill(p.World.Tone(0), Shape.Box(0, 0, s.X, s.Y, CornerRadius));
            else if (now.IsHovered) p.Fill(p.World.Tone(5.6f), Shape.Box(0, 0, s.X, s.Y, CornerRadius));
        }, "section", overhang: 0);
        card.IsPointerTarget = true;
        card.Object.Add(new HorizontalLayout { Padding = new(PaddingX, 0, PaddingX, 0), Alignment = new(0.5f) });
        card.Object.Add(new LayoutElement { PreferredHeight = Height, CanShrink = true });
        card.Object.Add(button);
        card.Object.Add<ClickSound>();

        var name = make.Text(card.Rect, key);
        name.Object.Add(new LayoutElement { CanShrink = true });
        var touchArea = new SceneObject("Finger", card.Rect);
        touchArea.Add<HitArea>().Rect.Stretch(0, -ExtraTouchHeight, 0, -ExtraTouchHeight);
        touchArea.Add(new LayoutElement { IsIgnored = true });

        var mark = make.Paper.Paint(card.Rect, "New", UIBadge.Draw, "news", overhang: 0);
        mark.Rect.SizeDelta = new(MarkSize);
        mark.Rect.Anchor(1, 1).AnchoredPosition = new(-MarkInset, -MarkInset);
        mark.Object.Add(new LayoutElement { IsIgnored = true });

        tab = card.Object.Add(new SectionButton(make.World, button, name, mark.Object));
        tab.SetHighlighted(false);
        return tab;
    }

    public void SetHighlighted(bool lit)
    {
        IsLit = lit;
        name.Color = lit ? world.Ink : world.Tone(1.5f);
        mark.SetActive(isMarked && !IsLit);
    }

    /// <summary>
    /// Sets whether a gold dot shows that the section has something new or free. The current section's tab never shows the dot.
    /// </summary>
    public void SetMark(bool on)
    {
        isMarked = on;
        mark.SetActive(isMarked && !IsLit);
    }
}
