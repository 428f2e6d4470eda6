using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Row that shows an item's stat: its current value and, in larger digits, its value at the next level.</summary>
internal sealed class StatsUpgradePanel : UIScript
{
    /// <summary>Row height above which the row uses a larger, centred layout, in canvas units.</summary>
    private const float LargeLayoutHeight = 250;

    private const float Inset = 24, IconSize = 40, NameSize = 28, NumbersWidth = 240;

    /// <summary>Font sizes for the current and next-level values, in normal and in tall rows.</summary>
    private static readonly (float Now, float Next) normalFontSizes = (28, 40), largeFontSizes = (40, 66);

    private const float CountSeconds = 0.4f;

    private readonly Parts parts;
    private StatsUpgradeType type;
    private decimal currentValue, nextValue;
    private Tween? countTween;
    private bool isHighlighted;

    private StatsUpgradePanel(Parts parts) => this.parts = parts;

    /// <summary>Whether the next level changes the stat. If so, an arrow points from the current value to the next one.</summary>
    public bool HasGainArrow => nextValue != currentValue;

    public static StatsUpgradePanel Build(PageMaker make, RectTransform parent)
    {
        StatsUpgradePanel? row = null;
        var strip = make.Paper.Paint(
            parent, "Stat", () => row!.isHighlighted,
            static (p, s, isHighlighted) => p.Fill(isHighlighted ? Style.Gold : p.World.Tone(0.55f), Shape.Box(0, 0, s.X, s.Y, 16)), "stat");

        var title = AddLine("Title", 16);
        var icon = new SceneObject("Icon", title.Object.Rect).Add(new Image { IsPointerTarget = false, Color = make.World.Tone(6) });
        icon.Rect.SizeDelta = new(IconSize);
        var name = AddText(title, NameSize, heavy: false);
        name.Object.Add(new LayoutElement { CanShrink = true });

        var numbers = AddLine("Numbers", 12);
        var from = AddText(numbers, normalFontSizes.Now, heavy: true);
        from.Color = make.World.Tone(5.4f);
        var arrow = make.Paper.Icon(numbers.Object.Rect, Icon.Next, Style.GoldDark);
        return row = strip.Object.Add(new StatsUpgradePanel(new(title, icon, name, numbers, from, arrow, AddText(numbers, normalFontSizes.Next, heavy: true))));

        HorizontalLayout AddLine(string name, float spacing) => new SceneObject(name, strip.Rect).Add(new HorizontalLayout { Spacing = spacing });

        Label AddText(HorizontalLayout line, float size, bool heavy)
        {
            var label = make.Paper.Text(line.Object.Rect, "", size, heavy: heavy);
            label.Wraps = false;
            return label;
        }
    }

    /// <summary>Shows a stat with its values at the current and the next level.</summary>
    public void Init(StatsUpgradeSettings stat, decimal currentValue, decimal nextValue)
    {
        type = stat.Type;
        this.currentValue = currentValue;
        this.nextValue = nextValue;

        parts.Icon.Sprite = Sprites.Get(stat.Sprite);
        parts.Name.Text = Localization.Get($"stat_{stat.Type}");
        Stop();
        Show(Format(currentValue), HasGainArrow ? Format(nextValue) : "");
    }

    /// <summary>
    /// Sets the row's size and its position, measured from the window's top left corner. Tall rows use a larger, centred layout.
    /// </summary>
    public void Arrange(float x, float y, float width, float height)
    {
        Object.Rect.Place(x, y, width, height);
        bool isLarge = height > LargeLayoutHeight;
        if (isLarge)
        {
            parts.Title.Object.Rect.Stretch(Inset, height / 2, Inset, 0);
            parts.Numbers.Object.Rect.Stretch(Inset, 0, Inset, height * 0.36f);
        }
        else
        {
            parts.Title.Object.Rect.Stretch(Inset, 0, NumbersWidth, 0);
            parts.Numbers.Object.Rect.Stretch(width - NumbersWidth, 0, Inset, 0);
        }
        parts.Title.Alignment = new(isLarge ? 0.5f : 0, 0.5f);
        parts.Numbers.Alignment = new(isLarge ? 0.5f : 1, 0.5f);

        var size = isLarge ? largeFontSizes : normalFontSizes;
        parts.From.FontSize = isLarge && !HasGainArrow ? size.Next : size.Now;
        parts.To.FontSize = size.Next;
        parts.Arrow.Rect.SizeDelta = new(size.Next * 0.6f);
    }

    /// <summary>Plays the upgrade animation: highlights the row and counts up to the stat's new value.</summary>
    public void PlayUpgrade()
    {
        SoundManager.PlaySound("UpgradeParameter");
        isHighlighted = true;
        Show("", Format(currentValue));
        countTween = this.Tween(0, 1, CountSeconds, progress =>
        {
            decimal value = currentValue + (nextValue - currentValue) * (decimal)progress;
            parts.To.Text = Format(decimal.Round(value, nextValue.Scale));
        }, onEnd: () => isHighlighted = false);
    }

    protected override void OnDisabled() => Stop();

    private void Stop()
    {
        countTween?.Stop();
        isHighlighted = false;
    }

    /// <summary>Sets the text of both values, and hides the arrow between them if either is empty.</summary>
    private void Show(string from, string to)
    {
        parts.From.Text = from;
        parts.To.Text = to;
        parts.Arrow.Object.SetActive(from != "" && to != "");
        parts.To.Object.SetActive(to != "" || from == "");
    }

    private string Format(decimal value) =>
        type is StatsUpgradeType.FlagExpBonus or StatsUpgradeType.ShieldIgnore ? NumberFormatHelper.Percent(value) : NumberFormatHelper.Format(value);

    private sealed record Parts(HorizontalLayout Title, Image Icon, Label Name, HorizontalLayout Numbers, Label From, Painting Arrow, Label To);
}
