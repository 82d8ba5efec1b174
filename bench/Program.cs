// Does nothing and exits with code 0, which signals success to the caller.
return 0;
