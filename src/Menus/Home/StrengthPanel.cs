using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Shows the player's strength as a number.</summary>
public sealed class StrengthPanel : Script
{
    private const float TextSize = 28, NumberLeft = 36;

    private readonly Action<string> write;

    /// <summary>
    /// Catches clicks that would otherwise reach the player's level panel behind this one. Null in the top bar, where nothing lies behind.
    /// </summary>
    private readonly Graphic? area;

    private StrengthPanel(Action<string> write, RectTransform tooltipRoot, Button button, Graphic? area = null)
    {
        (this.write, TooltipRoot, this.area) = (write, tooltipRoot, area);
        button.Clicked += () =>
        {
            if (IsClickable) Clicked.Raise();
        };
    }

    public event Action? Clicked;

    /// <summary>Whether the panel reacts to clicks. If not, a click goes to the player's level panel behind it.</summary>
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

    /// <summary>
    /// Creates the strength line on the player's level panel. Only the icon and the number react to clicks, so the rest of the line still
    /// belongs to the level panel.
    /// </summary>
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

    /// <summary>Creates a strength card for the top bar of pages that don't show the player's level panel.</summary>
    public static StrengthPanel BuildCard(PageMaker make, RectTransform purse)
    {
        var card = new CounterCard(make, purse, face => make.Paper.Icon(face, Icon.Strength, make.World.Ink));
        return card.Button.Object.Add(new StrengthPanel(value => card.Text = value, card.Sign, card.Button));
    }

    public void SetStrength(int strength) => write(NumberFormatHelper.Format(strength));
}
