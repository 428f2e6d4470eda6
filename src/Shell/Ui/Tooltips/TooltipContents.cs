using Kelthorn.Engine;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Creates the content of a tooltip.</summary>
/// <param name="make">Factory for the controls.</param>
/// <param name="card">Parent of the content. Arranges its children from top to bottom.</param>
/// <param name="args">Arguments that were passed to <see cref="UITooltipManager.ShowTooltip(string, RectTransform?, object[])"/>.</param>
public delegate void TooltipContent(PageMaker make, RectTransform card, object[] args);

/// <summary>Common types of tooltip content.</summary>
public static class TooltipContents
{
    private const float TitleSize = 28, TextSize = 23, LineSize = 28;
    private const float MaxWidth = 440, MaxLineWidth = 1100;

    /// <summary>Content that shows the text passed as the first argument.</summary>
    public static TooltipContent Text { get; } = static (make, card, args) =>
        AddText(make, card, args is [string { Length: > 0 } text, ..] ? text : "No text");

    /// <summary>Content that shows the localised text whose key is passed as the first argument.</summary>
    public static TooltipContent LocalizedText { get; } = static (make, card, args) =>
        AddText(make, card, args is [string { Length: > 0 } key, ..] ? Localization.Get(key) : "No localization key");

    /// <summary>Creates content with localised text.</summary>
    public static TooltipContent Key(string textKey) => (make, card, _) => AddText(make, card, Localization.Get(textKey));

    /// <summary>Creates content with localised text on a single line, in a larger font than normal tooltip text.</summary>
    /// <param name="textKey">Text key, with an optional placeholder {0}.</param>
    /// <param name="arg">Value for the placeholder.</param>
    public static TooltipContent Line(string textKey, string arg = "") => (make, card, _) =>
    {
        var label = make.Paper.Text(card, string.Format(Localization.Get(textKey), arg), LineSize, heavy: false);
        label.Wraps = false;
        label.Rect.SizeDelta = new(MaxLineWidth, 2 * LineSize);
        label.Object.Add(new LayoutElement { PreferredWidth = MathF.Ceiling(label.Layout.Width) + 1 });
    };

    /// <summary>Creates content with a localised title and text.</summary>
    public static TooltipContent Key(string titleKey, string textKey) => (make, card, _) =>
    {
        AddTitle(make, card, Localization.Get(titleKey));
        AddText(make, card, Localization.Get(textKey));
    };

    /// <summary>
    /// Creates content with localised text that contains a number. The number must be passed as the first argument, as an int.
    /// </summary>
    /// <param name="formatKey">Text key, with the placeholder {0} for the number.</param>
    public static TooltipContent Number(string formatKey) => (make, card, args) =>
        AddText(make, card, string.Format(Localization.Get(formatKey), NumberFormatHelper.Format((int)args[0])));

    /// <summary>
    /// Creates content that describes a reward. The description must be passed as the first argument. If the player has to reach a higher
    /// level to get the reward, pass the required level as the second argument.
    /// </summary>
    /// <param name="levelKey">Text key of the note about the required level, with the placeholder {0} for the level.</param>
    public static TooltipContent Reward(string levelKey) => (make, card, args) =>
    {
        if (args.Length == 0) return;
        AddTitle(make, card, $"{args[0]}");
        if (args.Length > 1) AddText(make, card, string.Format(Localization.Get(levelKey), args[1]));
    };

    public static Label AddTitle(PageMaker make, RectTransform card, string text) => Fit(make.Paper.Text(card, text, TitleSize));

    public static Label AddText(PageMaker make, RectTransform card, string text) => Fit(make.Paper.Text(card, text, TextSize, heavy: false));

    /// <summary>Breaks a long text into lines of similar length, and makes the label just wide enough for them.</summary>
    private static Label Fit(Label label)
    {
        label.HasEvenLines = true;
        label.Rect.SizeDelta = new(MaxWidth, 1000);
        label.Object.Add(new LayoutElement { PreferredWidth = MathF.Ceiling(label.Layout.Width) + 1 });
        return label;
    }
}
