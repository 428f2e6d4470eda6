using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Shows the player's strength as a number.</summary>
public sealed class StrengthPanel : Script
{
    private const float TextSize = 28, NumberLeft = 36;

    private readonly Action<string> setText;

    /// <summary>
    /// Invisible area that keeps clicks on this panel from reaching the player's level panel behind it. Null in the top bar, where there is
    /// nothing behind this panel.
    /// </summary>
    private readonly Graphic? hitArea;

    private StrengthPanel(Action<string> setText, RectTransform tooltipRoot, Button button, Graphic? hitArea = null)
    {
        (this.setText, TooltipRoot, this.hitArea) = (setText, tooltipRoot, hitArea);
        button.Clicked += () =>
        {
            if (IsClickable) Clicked.Raise();
        };
    }

    public event Action? Clicked;

    /// <summary>Whether the panel reacts to clicks. If not, clicks go through to the player's level panel behind it.</summary>
    public bool IsClickable
    {
        get;
        set
        {
            field = value;
            hitArea?.IsPointerTarget = value;
        }
    } = true;

    public RectTransform TooltipRoot { get; }

    /// <summary>
    /// Adds the player's strength to the level panel. Only the icon and the number are clickable. Clicks beside them go to the level panel.
    /// </summary>
    public static StrengthPanel Build(PageMaker make, RectTransform levelPanel)
    {
        var line = new SceneObject("Strength", levelPanel);
        var hitArea = line.Add<HitArea>();
        make.Paper.Icon(line.Rect, Icon.Strength, make.World.Ink).Rect.Place(0, 4, TextSize, TextSize);
        var text = make.Paper.Text(line.Rect, "", TextSize);
        text.Wraps = false;
        text.Rect.Stretch(left: NumberLeft);
        var button = line.Add(new Button { IsNavigable = false });
        line.Add<ClickSound>();
        return line.Add(new StrengthPanel(Write, text.Rect, button, hitArea));

        void Write(string value)
        {
            text.Text = value;
            line.Rect.SetWidth(NumberLeft + text.PreferredWidth + 1);
        }
    }

    /// <summary>Creates a strength card for the top bar, used on pages that don't show the player's level panel.</summary>
    public static StrengthPanel BuildCard(PageMaker make, RectTransform purse)
    {
        var card = new CounterCard(make, purse, face => make.Paper.Icon(face, Icon.Strength, make.World.Ink));
        return card.Button.Object.Add(new StrengthPanel(value => card.Text = value, card.Icon, card.Button));
    }

    public void SetStrength(int strength) => setText(NumberFormatHelper.Format(strength));
}
