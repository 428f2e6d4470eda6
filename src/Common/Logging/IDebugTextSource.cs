namespace Morvek.Common;

/// <summary>Gives a text for developers; none unless a class has something to say.</summary>
public interface IDebugTextSource
{
    string DebugText => "";
}
