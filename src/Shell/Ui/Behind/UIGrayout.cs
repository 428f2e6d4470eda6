using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Greys out its object and all children, to show that a card or button can't be used yet.</summary>
public sealed class UIGrayout : UIScript
{
    /// <summary>Tag for objects that keep their colours.</summary>
    public const string IgnoreTag = "IgnoreGrayout";

    private Graphic[]? graphics;

    /// <summary>Original text colour of each label.</summary>
    private Dictionary<Label, SKColorF> textColors = [];

    /// <summary>Sets the colour saturation, from 0 (grey) to 1 (original colours).</summary>
    public void SetGrayout(float amount)
    {
        amount = Math.Clamp(amount, 0, 1);
        if (graphics is null) FindGraphics();
        foreach (var image in graphics!) image.Grey = 1 - amount;

        foreach (var (text, originalColor) in textColors)
        {
            float grey = 0.299f * originalColor.Red + 0.587f * originalColor.Green + 0.114f * originalColor.Blue; // perceived brightness
            text.Color = new(
                float.Lerp(grey, originalColor.Red, amount),
                float.Lerp(grey, originalColor.Green, amount),
                float.Lerp(grey, originalColor.Blue, amount),
                float.Lerp(1, originalColor.Alpha, amount));
        }
    }

    private void FindGraphics()
    {
        var all = Object.GetAllInChildren<Graphic>(includeInactive: true).Where(static g => g.Object.Tag != IgnoreTag).ToArray();
        textColors = all.OfType<Label>().ToDictionary(static text => text, static text => text.Color);
        graphics = [.. all.Where(static g => g is not Label)];
    }
}
