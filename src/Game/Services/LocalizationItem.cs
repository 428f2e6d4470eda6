using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Keeps a label's text in the player's language.</summary>
public sealed class LocalizationItem : Script
{
    public required string Key { get; init; }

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
