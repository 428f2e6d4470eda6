using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Texts;

/// <summary>Shows the text for a key on the object's label, in the player's language.</summary>
public sealed class LocalizationItem : Script
{
    public required string Key { get; set; }

    /// <summary>Values for the placeholders in the text, such as {0}.</summary>
    public IReadOnlyList<string> Values { get; set; } = [];

    /// <summary>Shows a localised text on a label, and updates the label when the player changes the language.</summary>
    /// <param name="label">Label to update. It gets a <see cref="LocalizationItem"/> if it doesn't have one.</param>
    /// <param name="key">Key of the text.</param>
    /// <param name="values">Values for the placeholders in the text, such as {0}.</param>
    public static void Set(Label label, string key, params IReadOnlyList<string> values)
    {
        var item = label.Object.Get<LocalizationItem>() ?? label.Object.Add(new LocalizationItem { Key = key });
        item.Key = key;
        item.Values = values;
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
