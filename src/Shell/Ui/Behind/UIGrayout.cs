using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Greys out its object and everything below it, to show that a card or button can't be used yet.</summary>
public sealed class UIGrayout : UIScript
{
    /// <summary>Objects with this tag keep their colours.</summary>
    public const string IgnoreTag = "IgnoreGrayout";

    private Graphic[]? images;

    /// <summary>Original colour of each text.</summary>
    private Dictionary<Label, SKColorF> texts = [];

    /// <summary>Sets how colourful the object is, from 0 (grey) to 1 (normal).</summary>
    public void SetGrayout(float amount)
    {
        amount = Math.Clamp(amount, 0, 1);
        if (images is null) Collect();
        foreach (var image in images!) image.Grey = 1 - amount;

        foreach (var (text, own) in texts)
        {
            float grey = 0.299f * own.Red + 0.587f * own.Green + 0.114f * own.Blue;     // perceived brightness
            text.Color = new(
                float.Lerp(grey, own.Red, amount),
                float.Lerp(grey, own.Green, amount),
                float.Lerp(grey, own.Blue, amount),
                float.Lerp(1, own.Alpha, amount));
        }
    }

    private void Collect()
    {
        var all = Object.GetAllInChildren<Graphic>(inactiveToo: true).Where(static g => g.Object.Tag != IgnoreTag).ToArray();
        texts = all.OfType<Label>().ToDictionary(static text => text, static text => text.Color);
        images = [.. all.Where(static g => g is not Label)];
    }
}
