using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Makes everything at and below its object grey, as cards and buttons are that can't be used yet.</summary>
public sealed class UIGrayout : UIScript
{
    /// <summary>Objects with this tag keep their colours.</summary>
    public const string IgnoreTag = "IgnoreGrayout";

    private Graphic[]? images;
    private Dictionary<Label, SKColorF> texts = [];

    /// <param name="amount">1 as always, 0 without any colour.</param>
    public void SetGrayout(float amount)
    {
        amount = Math.Clamp(amount, 0, 1);
        if (images is null) Collect();
        foreach (var image in images!) image.Grey = 1 - amount;
        foreach (var (text, own) in texts)
        {
            float grey = 0.299f * own.Red + 0.587f * own.Green + 0.114f * own.Blue;
            text.Color = new(float.Lerp(grey, own.Red, amount), float.Lerp(grey, own.Green, amount), float.Lerp(grey, own.Blue, amount), float.Lerp(1, own.Alpha, amount));
        }
    }

    private void Collect()
    {
        var all = Object.GetAllInChildren<Graphic>(inactiveToo: true).Where(static g => g.Object.Tag != IgnoreTag).ToArray();
        texts = all.OfType<Label>().ToDictionary(static text => text, static text => text.Color);
        images = [.. all.Where(static g => g is not Label)];
    }
}
