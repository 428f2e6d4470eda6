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

    private StrengthPanel(Action<string> write, RectTransform tooltipRoot, Button button)
    {
        (this.write, TooltipRoot) = (write, tooltipRoot);
        button.Clicked += () =>
        {
            if (IsClickable) Clicked.Raise();
        };
    }

    public event Action? Clicked;

    public bool IsClickable { get; set; } = true;

    public RectTransform TooltipRoot { get; }

    /// <summary>A line of the player's plate. Only the number itself is explained: beside it the plate can be pressed.</summary>
    public static StrengthPanel Build(PageMaker make, RectTransform plate)
    {
        var line = new SceneObject("Strength", plate);
        line.Add<HitArea>();
        make.Paper.Icon(line.Rect, Icon.Strength, make.World.Ink).Rect.Place(0, 4, TextSize, TextSize);
        var text = make.Paper.Text(line.Rect, "", TextSize);
        text.Wraps = false;
        text.Rect.Stretch(left: NumberLeft);
        return line.Add(new StrengthPanel(Write, text.Rect, line.Add(new Button { IsNavigable = false })));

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
