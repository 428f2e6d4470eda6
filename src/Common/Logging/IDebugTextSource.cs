namespace Morvek.Common;

/// <summary>An object that can provide a text for developers. By default, the text is empty.</summary>
public interface IDebugTextSource
{
    string DebugText => "";
}
