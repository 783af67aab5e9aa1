function OnInit()
	put(self, "hat", play(self, "Knight_Hat", "Bip01 Head"))
end

function OnRelease()
	put(self, "hat", nil)
end
