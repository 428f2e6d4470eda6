namespace Kelthorn.Services;

public enum LogMailState
{
    None,
    Sending,
    Sent,
    Failed,
}
