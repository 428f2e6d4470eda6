using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Texts;

/// <summary>Keeps a label's text in the player's language.</summary>
public sealed class LocalizationItem : Script
{
    public required string Key { get; set; }

    /// <summary>What stands in the text's places.</summary>
    public IReadOnlyList<string> Values { get; set; } = [];

    /// <summary>The label shows this text from now on, in every language.</summary>
    public static void Set(Label label, string key, params IReadOnlyList<string> values)
    {
        var item = label.Object.Get<LocalizationItem>() ?? label.Object.Add(new LocalizationItem { Key = key });
        (item.Key, item.Values) = (key, values);
        item.Refresh();
    }

    public void Refresh()
    {
        if (Object.Get<Label>() is not { } label) return;
        string text = Localization.Get(Key);
        label.Text = Values.Count == 0 ? text : string.Format(text, [.. Values]);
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
