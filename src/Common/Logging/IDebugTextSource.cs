namespace Morvek.Common;

/// <summary>Implemented by objects that provide debug text for developers. The text is empty by default.</summary>
public interface IDebugTextSource
{
    string DebugText => "";
}
