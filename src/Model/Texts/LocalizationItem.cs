using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Texts;

/// <summary>Keeps a label's text in the player's language.</summary>
public sealed class LocalizationItem : Script
{
    public required string Key { get; set; }

    /// <summary>The label shows this text from now on, in every language.</summary>
    public static void Set(Label label, string key)
    {
        if (label.Object.Get<LocalizationItem>() is { } item) item.Key = key;
        else label.Object.Add(new LocalizationItem { Key = key });
        label.Text = Localization.Get(key);
    }

    public void Refresh()
    {
        if (Object.Get<Label>() is { } label) label.Text = Localization.Get(Key);
    }

    protected override void OnStarted()
    {
        Refresh();
        Localization.I.AddItem(this);
    }

    protected override void OnDestroyed()
    {
        if (Localization.Exists) Localization.I.RemoveItem(this);
    }
}
