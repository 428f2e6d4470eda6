using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>What one thing about an item is now, and what the next level makes of it. The new number is the largest thing in the row.</summary>
internal sealed class StatsUpgradePanel : UIScript
{
    private const float Alone = 250, Inset = 24, IconSize = 40, NameSize = 28, NumbersWidth = 240;

    /// <summary>Of the number that is, and of the one that will be: in a row, and in a row that has the whole place for itself.</summary>
    private static readonly (float Now, float Next) small = (28, 40), large = (40, 66);

    private const float CountSeconds = 0.4f;

    private readonly Parts parts;
    private StatsUpgradeType type;
    private decimal now, next;
    private Tween? counting;
    private bool isLit;

    private StatsUpgradePanel(Parts parts) => this.parts = parts;

    /// <summary>The next level changes it.</summary>
    public bool HasGainArrow => next != now;

    public static StatsUpgradePanel Build(PageMaker make, RectTransform parent)
    {
        StatsUpgradePanel? row = null;
        var strip = make.Paper.Paint(
            parent, "Stat", () => row!.isLit, static (p, s, isLit) => p.Fill(isLit ? Style.Gold : p.World.Tone(0.55f), Shape.Box(0, 0, s.X, s.Y, 16)), "stat");
        var title = AddLine("Title", 16);
        var icon = new SceneObject("Icon", title.Object.Rect).Add(new Image { IsTarget = false, Color = make.World.Tone(6) });
        icon.Rect.SizeDelta = new(IconSize);
        var name = AddText(title, NameSize, heavy: false);
        name.Object.Add(new LayoutElement { Yields = true });
        var numbers = AddLine("Numbers", 12);
        var from = AddText(numbers, small.Now, heavy: true);
        from.Color = make.World.Tone(5.4f);
        var arrow = make.Paper.Icon(numbers.Object.Rect, Icon.Next, Style.GoldDark);
        return row = strip.Object.Add(new StatsUpgradePanel(new(title, icon, name, numbers, from, arrow, AddText(numbers, small.Next, heavy: true))));

        HorizontalLayout AddLine(string name, float spacing) => new SceneObject(name, strip.Rect).Add(new HorizontalLayout { Spacing = spacing });

        Label AddText(HorizontalLayout line, float size, bool heavy)
        {
            var label = make.Paper.Text(line.Object.Rect, "", size, heavy: heavy);
            label.Wraps = false;
            return label;
        }
    }

    public void Init(StatsUpgradeSettings stat, decimal now, decimal next)
    {
        (type, this.now, this.next) = (stat.Type, now, next);
        parts.Icon.Sprite = Sprites.Get(stat.Sprite);
        parts.Name.Text = Localization.Get($"stat_{stat.Type}");
        Stop();
        Show(Write(now), HasGainArrow ? Write(next) : "");
    }

    /// <summary>Puts it on the window, from its upper left corner.</summary>
    public void Arrange(float x, float y, float width, float height)
    {
        Object.Rect.Place(x, y, width, height);
        bool isAlone = height > Alone;
        parts.Title.Object.Rect.Stretch(Inset, isAlone ? height / 2 : 0, isAlone ? Inset : NumbersWidth, 0);
        parts.Numbers.Object.Rect.Stretch(isAlone ? Inset : width - NumbersWidth, 0, Inset, isAlone ? height * 0.36f : 0);
        parts.Title.Alignment = new(isAlone ? 0.5f : 0, 0.5f);
        parts.Numbers.Alignment = new(isAlone ? 0.5f : 1, 0.5f);
        var size = isAlone ? large : small;
        (parts.From.Size, parts.To.Size) = (isAlone && !HasGainArrow ? size.Next : size.Now, size.Next);
        parts.Arrow.Rect.SizeDelta = new(size.Next * 0.6f);
    }

    /// <summary>The new level is there: the number becomes what it promised.</summary>
    public void PlayUpgrade()
    {
        SoundManager.PlaySound("UpgradeParameter");
        isLit = true;
        Show("", "");
        counting = this.Tween(0, 1, CountSeconds, way => parts.To.Text = Write(decimal.Round(now + (next - now) * (decimal)way, next.Scale)), onEnd: () => isLit = false);
    }

    protected override void OnDisabled() => Stop();

    private void Stop()
    {
        counting?.Stop();
        isLit = false;
    }

    private void Show(string from, string to)
    {
        (parts.From.Text, parts.To.Text) = (from, to);
        parts.Arrow.Object.SetActive(from != "" && to != "");
        parts.To.Object.SetActive(to != "" || from == "");
    }

    private string Write(decimal value) =>
        type is StatsUpgradeType.FlagExpBonus or StatsUpgradeType.ShieldIgnore ? NumberFormatHelper.Percent(value) : NumberFormatHelper.Format(value);

    private sealed record Parts(HorizontalLayout Title, Image Icon, Label Name, HorizontalLayout Numbers, Label From, Painting Arrow, Label To);
}
