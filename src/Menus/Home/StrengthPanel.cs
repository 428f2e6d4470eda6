using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>The player's strength in one number.</summary>
public sealed class StrengthPanel : Script
{
    private const float TextSize = 28;

    private readonly Label text;

    private StrengthPanel(Label text, Button button)
    {
        this.text = text;
        button.Clicked += () =>
        {
            if (IsClickable) Clicked.Raise();
        };
    }

    public event Action? Clicked;

    public bool IsClickable { get; set; } = true;

    public RectTransform TooltipRoot => text.Rect;

    public static StrengthPanel Build(PageMaker make, RectTransform parent)
    {
        var line = new SceneObject("Strength", parent);
        line.Add<HitArea>();
        make.Paper.Icon(line.Rect, Icon.Strength, make.World.Ink).Rect.Place(0, 4, TextSize, TextSize);
        var text = make.Paper.Text(line.Rect, "", TextSize);
        text.Wraps = false;
        text.Rect.Stretch(left: 36);
        return line.Add(new StrengthPanel(text, line.Add(new Button { IsNavigable = false })));
    }

    public void SetStrength(int strength) => text.Text = NumberFormatHelper.Format(strength);
}
