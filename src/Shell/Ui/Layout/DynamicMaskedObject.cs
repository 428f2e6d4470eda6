using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>An element of a long list that is seen only while it lies in the list's window, wherever below the list it stands.</summary>
public sealed class DynamicMaskedObject : Script
{
    protected override void OnCreated()
    {
        if (Object.GetInParents<DynamicActivateScrollMask>() is { } mask) mask.RegisterMasked(this);
        else GameLogger.LogWarning("DynamicObjectActivator:: DynamicActivateScrollMask not found!", LogChannel.Debug);
    }
}
