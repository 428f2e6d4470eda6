namespace Morvek.Common;

/// <summary>An object that provides a debug text for developers, which is empty by default.</summary>
public interface IDebugTextSource
{
    string DebugText => "";
}
