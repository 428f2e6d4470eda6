using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Gives the text on the same object the typeface of a style.</summary>
public sealed class TextStyler : Script
{
    public const string Main = "main";

    public string StyleName { get; init; } = Main;

    public void ApplyStyle()
    {
        if (!StyleManager.Exists) return;
        if (Object.Get<Label>() is not { } label) GameLogger.LogError($"TextStyler: Failed to find TMP text component on gameObject {Name}", LogChannel.Debug);
        else if (StyleManager.Instance.Current.Get(StyleName) is { } style) style.Apply(label);
        else GameLogger.LogError($"TextStyler: Failed to find text style with name = {StyleName}", LogChannel.Debug);
    }

    protected override void OnCreated() => ApplyStyle();
}
