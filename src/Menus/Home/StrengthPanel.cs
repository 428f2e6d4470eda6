using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>The player's strength in one number.</summary>
public sealed class StrengthPanel : Script
{
    private const float TextSize = 28, NumberLeft = 36;

    private readonly Action<string> write;
    private readonly Graphic? area;

    /// <param name="area">What takes the pointer, if there is something else below it that can be pressed.</param>
    private StrengthPanel(Action<string> write, RectTransform tooltipRoot, Button button, Graphic? area = null)
    {
        (this.write, TooltipRoot, this.area) = (write, tooltipRoot, area);
        button.Clicked += () =>
        {
            if (IsClickable) Clicked.Raise();
        };
    }

    public event Action? Clicked;

    /// <summary>If not, a click on it is one on the player's plate.</summary>
    public bool IsClickable
    {
        get;
        set
        {
            field = value;
            area?.IsTarget = value;
        }
    } = true;

    public RectTransform TooltipRoot { get; }

    /// <summary>A line of the player's plate. Only the number itself is explained: beside it the plate can be pressed.</summary>
    public static StrengthPanel Build(PageMaker make, RectTransform plate)
    {
        var line = new SceneObject("Strength", plate);
        var area = line.Add<HitArea>();
        make.Paper.Icon(line.Rect, Icon.Strength, make.World.Ink).Rect.Place(0, 4, TextSize, TextSize);
        var text = make.Paper.Text(line.Rect, "", TextSize);
        text.Wraps = false;
        text.Rect.Stretch(left: NumberLeft);
        var button = line.Add(new Button { IsNavigable = false });
        line.Add<ClickSound>();
        return line.Add(new StrengthPanel(Write, text.Rect, button, area));

        void Write(string value)
        {
            text.Text = value;
            line.Rect.SetWidth(NumberLeft + text.PreferredWidth + 1);
        }
    }

    /// <summary>A part of the purse, for pages without the plate.</summary>
    public static StrengthPanel BuildCard(PageMaker make, RectTransform purse)
    {
        var card = new CounterCard(make, purse, face => make.Paper.Icon(face, Icon.Strength, make.World.Ink));
        return card.Button.Object.Add(new StrengthPanel(value => card.Text = value, card.Sign, card.Button));
    }

    public void SetStrength(int strength) => write(NumberFormatHelper.Format(strength));
}
